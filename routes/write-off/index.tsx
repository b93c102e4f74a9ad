import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function WriteOffPage() {
  return <PlaceholderScreen title="t_unregister_ivra_bot_account" />;
}
