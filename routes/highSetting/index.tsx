import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function HighSettingScreen() {
  return <PlaceholderScreen title="t_advanced_setting" />;
}
