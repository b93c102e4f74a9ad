import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function PlanningPageScreen() {
  return <PlaceholderScreen title="t_plan_manage" />;
}
