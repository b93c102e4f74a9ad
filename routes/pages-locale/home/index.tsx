/*
 * Holds the address with a placeholder that is given no title.
 */
import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function HomeScreen() {
  return <PlaceholderScreen />;
}
