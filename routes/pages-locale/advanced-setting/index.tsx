import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function AdvancedSettingScreen() {
  return <PlaceholderScreen title="t_advanced_setting" />;
}
