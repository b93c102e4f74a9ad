/*
 * Opens the shared plan recording screen in robot mode, passed as a prop.
 */
import { RecordPlanScreen } from '@/components/record-plan/RecordPlanScreen';
import { robotRecordPlan } from '@/components/record-plan/robot-mode';

export default function LocaleRecordPlanScreen() {
  return <RecordPlanScreen mode={robotRecordPlan} />;
}
