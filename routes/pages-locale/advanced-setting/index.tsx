export { AdvancedSettingScreen as default } from '@/components/advanced-setting/AdvancedSettingScreen';
