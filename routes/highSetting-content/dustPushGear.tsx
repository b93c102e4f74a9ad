import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function DustPushGearRoute() {
  return <PlaceholderScreen />;
}
