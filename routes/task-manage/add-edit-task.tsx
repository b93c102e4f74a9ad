import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function AddEditTaskScreen() {
  return <PlaceholderScreen />;
}
