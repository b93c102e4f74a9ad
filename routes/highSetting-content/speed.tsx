export { SpeedScreen as default } from '@/components/high-setting/SpeedScreen';
