import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function PrivacyScreen() {
  return <PlaceholderScreen title="t_privacy" />;
}
