import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function RealtimeScreen() {
  return <PlaceholderScreen />;
}
