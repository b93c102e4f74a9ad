import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function RegisterPage() {
  return <PlaceholderScreen title="t_register" />;
}
