import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function AlarmListScreen() {
  return <PlaceholderScreen title="t_error_alarm" />;
}
