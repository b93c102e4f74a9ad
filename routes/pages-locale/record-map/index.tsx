import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function RecordMapScreen() {
  return <PlaceholderScreen />;
}
