export { ElectricScreen as default } from '@/components/high-setting/ThresholdScreen';
