import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function NewBuildMapScreen() {
  return <PlaceholderScreen title="t_new_map" />;
}
