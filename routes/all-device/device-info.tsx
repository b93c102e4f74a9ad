export { DeviceInfoScreen as default } from '@/components/device-info/CloudDeviceInfo';
