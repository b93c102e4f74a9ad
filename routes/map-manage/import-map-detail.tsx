import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function ImportMapDetail() {
  return <PlaceholderScreen />;
}
