import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function UserlistPage() {
  return <PlaceholderScreen title="t_user_manage" />;
}
