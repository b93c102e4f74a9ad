/*
 * Holds the address with a placeholder titled by a text key.
 */
import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function SuctionGearRoute() {
  return <PlaceholderScreen title="t_suck_dust_level" />;
}
