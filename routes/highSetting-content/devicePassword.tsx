import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function DevicePasswordScreen() {
  return <PlaceholderScreen title="t_device_pwd" />;
}
