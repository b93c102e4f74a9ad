import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function SpeedRoute() {
  return <PlaceholderScreen title="t_move_speed" />;
}
