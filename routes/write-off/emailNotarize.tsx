import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function EmailNotarizePage() {
  return <PlaceholderScreen title="t_verify_email" />;
}
