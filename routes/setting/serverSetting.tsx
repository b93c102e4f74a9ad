import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function ServerSettingScreen() {
  return <PlaceholderScreen title="t_server_setting" />;
}
