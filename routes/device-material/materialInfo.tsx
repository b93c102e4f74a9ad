import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function MaterialInfoScreen() {
  return <PlaceholderScreen />;
}
