export { MessageScreen as default } from '@/components/message/MessageScreen';
