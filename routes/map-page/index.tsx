import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function MapPageScreen() {
  return <PlaceholderScreen />;
}
