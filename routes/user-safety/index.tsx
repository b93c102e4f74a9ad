import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function UserSafetyPage() {
  return <PlaceholderScreen title="t_account_safe" />;
}
