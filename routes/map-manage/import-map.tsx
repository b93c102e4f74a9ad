import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function ImportMapScreen() {
  return <PlaceholderScreen title="t_import_map" />;
}
