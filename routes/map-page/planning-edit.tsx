import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function PlanningEditScreen() {
  return <PlaceholderScreen />;
}
