import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function DeviceMaterialScreen() {
  return <PlaceholderScreen title="t_device_maintain" />;
}
