import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function ElectricRoute() {
  return <PlaceholderScreen title="t_battery" />;
}
