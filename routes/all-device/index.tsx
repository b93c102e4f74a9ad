export { AllDeviceScreen as default } from '@/components/all-device/AllDeviceScreen';
