import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function MessageAlertScreen() {
  return <PlaceholderScreen />;
}
