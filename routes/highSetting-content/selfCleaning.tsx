import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function SelfCleaningScreen() {
  return <PlaceholderScreen title="t_self_cleaning" />;
}
