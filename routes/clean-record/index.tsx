import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function CleanRecordScreen() {
  return <PlaceholderScreen title="t_clean_record" />;
}
