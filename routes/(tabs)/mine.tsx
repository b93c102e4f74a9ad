import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function MineView() {
  return <PlaceholderScreen title="t_mine" />;
}
