import { View } from 'react-native';
import type { SceneCanvasProps } from '@/src/skiav1/canvas/types';

/** For component tests: the layers of the map run as on a phone, and nothing is painted. */
export const SceneCanvas = ({ view, still, live, screen }: SceneCanvasProps) => (
  <View>
    {still(view.scale)}
    {live?.(view.scale)}
    {screen}
  </View>
);
