import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function SystemSetScreen() {
  return <PlaceholderScreen />;
}
