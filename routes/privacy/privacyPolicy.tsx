import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function PrivacyPolicyScreen() {
  return <PlaceholderScreen title="t_privacy_policy" />;
}
