export { GearScreen as default } from '@/components/high-setting/GearScreen';
