import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function SpeechVolumeRoute() {
  return <PlaceholderScreen title="t_voice_volume" />;
}
