import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function AllDevice() {
  return <PlaceholderScreen title="t_all_device" />;
}
