export { HighSettingScreen as default } from '@/components/high-setting/HighSettingScreen';
