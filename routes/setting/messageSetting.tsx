export { MessageSettingScreen as default } from '@/components/setting/MessageSettingScreen';
