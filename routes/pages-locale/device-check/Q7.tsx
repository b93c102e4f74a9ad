import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function Q7DeviceCheckScreen() {
  return <PlaceholderScreen title="t_device_check" />;
}
