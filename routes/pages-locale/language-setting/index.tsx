import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function LanguageSettingScreen() {
  return <PlaceholderScreen title="t_language_setting" />;
}
