export { ServerSettingScreen as default } from '@/components/setting/ServerSettingScreen';
