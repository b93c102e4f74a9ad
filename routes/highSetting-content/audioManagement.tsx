import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function AudioManagementScreen() {
  return <PlaceholderScreen title="t_audio_management" />;
}
