export { DevicePasswordScreen as default } from '@/components/high-setting/DevicePasswordScreen';
