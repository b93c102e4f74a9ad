export { ServerSettingScreen as default } from '@/components/settings/ServerSettingScreen';
