/*
 * Opens the shared plan recording screen in cloud mode, passed as a prop.
 */
import { cloudRecordPlan } from '@/components/record-plan/cloud-mode';
import { RecordPlanScreen } from '@/components/record-plan/RecordPlanScreen';

export default function CloudRecordPlanScreen() {
  return <RecordPlanScreen mode={cloudRecordPlan} />;
}
