export { TemperatureSettingScreen as default } from '@/components/high-setting/ThresholdScreen';
