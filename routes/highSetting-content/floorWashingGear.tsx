/*
 * Holds the address with a placeholder titled by a text key.
 */
import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function FloorWashingGearRoute() {
  return <PlaceholderScreen title="t_wash_floor_level" />;
}
