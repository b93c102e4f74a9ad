import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function AttachSideWayScreen() {
  return <PlaceholderScreen title="t_edge_cleaning" />;
}
