import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function LanguageManagement() {
  return <PlaceholderScreen title="t_language_setting" />;
}
