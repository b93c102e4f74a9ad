export { MessageSettingScreen as default } from '@/components/settings/MessageSettingScreen';
