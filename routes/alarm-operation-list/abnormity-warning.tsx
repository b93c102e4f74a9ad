import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function AbnormityWarningScreen() {
  return <PlaceholderScreen />;
}
