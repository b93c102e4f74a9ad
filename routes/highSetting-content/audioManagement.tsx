export { AudioManagementScreen as default } from '@/components/high-setting/AudioManagementScreen';
