import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function ChangeEmailPage() {
  return <PlaceholderScreen title="t_bind_new_email" />;
}
