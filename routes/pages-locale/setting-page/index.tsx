export { SettingScreen as default } from '@/components/setting-page/SettingScreen';
