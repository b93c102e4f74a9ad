import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function SettingScreen() {
  return <PlaceholderScreen title="t_setting" />;
}
