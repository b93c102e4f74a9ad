import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function AlarmOperationListScreen() {
  return <PlaceholderScreen />;
}
