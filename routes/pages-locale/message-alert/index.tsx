export { MessageAlertScreen as default } from '@/components/message-alert/MessageAlertScreen';
