export { CleanGearSettingScreen as default } from '@/components/high-setting/CleanGearSettingScreen';
