import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function RegisterPhonePage() {
  return <PlaceholderScreen />;
}
