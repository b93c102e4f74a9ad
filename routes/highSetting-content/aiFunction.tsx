import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function AiFunctionScreen() {
  return <PlaceholderScreen title="t_ai_function_settings" />;
}
