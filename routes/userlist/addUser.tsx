import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function AddUserPage() {
  return <PlaceholderScreen title="t_add_user" />;
}
