export { PlanSweepWidthScreen as default } from '@/components/high-setting/PlanSweepWidthScreen';
