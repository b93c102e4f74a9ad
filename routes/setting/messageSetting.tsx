import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function MessageSettingScreen() {
  return <PlaceholderScreen title="t_message_setting" />;
}
