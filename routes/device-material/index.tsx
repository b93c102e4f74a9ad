export { DeviceMaterialScreen as default } from '@/components/device-material/DeviceMaterialScreen';
