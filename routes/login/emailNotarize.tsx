import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function LoginEmailNotarizePage() {
  return <PlaceholderScreen title="t_verify_email" />;
}
