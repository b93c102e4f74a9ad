import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function R9ArovDeviceCheckScreen() {
  return <PlaceholderScreen title="t_device_check" />;
}
