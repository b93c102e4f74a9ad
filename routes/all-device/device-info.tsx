import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function DeviceInfoScreen() {
  return <PlaceholderScreen title="t_device_info" />;
}
