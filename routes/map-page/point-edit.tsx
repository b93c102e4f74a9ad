import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function PointEditScreen() {
  return <PlaceholderScreen />;
}
