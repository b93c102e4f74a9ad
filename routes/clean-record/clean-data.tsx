import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function CleanDataScreen() {
  return <PlaceholderScreen title="t_clean_data" />;
}
