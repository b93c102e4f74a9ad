import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function MapManageScreen() {
  return <PlaceholderScreen title="t_map_manage" />;
}
