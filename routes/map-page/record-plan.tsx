import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function RecordPlanScreen() {
  return <PlaceholderScreen title="t_record_plan_title" />;
}
