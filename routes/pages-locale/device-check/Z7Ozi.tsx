import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function Z7OziDeviceCheckScreen() {
  return <PlaceholderScreen title="t_device_check" />;
}
