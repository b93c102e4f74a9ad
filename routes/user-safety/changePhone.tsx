import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function ChangePhonePage() {
  return <PlaceholderScreen title="t_bind_new_phone" />;
}
