import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function UserServerScreen() {
  return <PlaceholderScreen title="t_user_protocol" />;
}
