import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function VerificationModePage() {
  return <PlaceholderScreen />;
}
