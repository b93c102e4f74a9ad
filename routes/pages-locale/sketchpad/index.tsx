import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function SketchpadScreen() {
  return <PlaceholderScreen title="t_sketchpad_title" />;
}
