import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function AddOrEditTaskScreen() {
  return <PlaceholderScreen />;
}
