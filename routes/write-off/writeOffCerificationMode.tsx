import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function WriteOffCerificationModePage() {
  return <PlaceholderScreen />;
}
