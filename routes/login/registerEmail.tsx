import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function RegisterEmailPage() {
  return <PlaceholderScreen />;
}
