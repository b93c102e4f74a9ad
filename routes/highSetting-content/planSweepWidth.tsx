import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function PlanSweepWidthScreen() {
  return <PlaceholderScreen />;
}
