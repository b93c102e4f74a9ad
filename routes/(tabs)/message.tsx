import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function MessageScreen() {
  return <PlaceholderScreen title="t_message" />;
}
