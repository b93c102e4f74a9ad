/*
 * Gives the drag test a default export for its address.
 */
import { DragTest } from '@/components/animation-test/DragTest';

export default function App() {
  return <DragTest />;
}
