import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function SettingIndexScreen() {
  return <PlaceholderScreen title="t_setting" />;
}
