import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function ShapeEditScreen() {
  return <PlaceholderScreen />;
}
