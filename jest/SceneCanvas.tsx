import { useState } from 'react';
import { View } from 'react-native';
import type { SceneCanvasProps } from '@/src/skiav1/canvas/types';
import { useMapStore } from '@/src/skiav1/scene/stores';

/**
 * For component tests: the layers of the map run as on a phone, and nothing is painted. Under another
 * screen they end when that one empties the scene.
 */
export function SceneCanvas({ view, still, live, screen, active = true }: SceneCanvasProps) {
  const isEmpty = useMapStore(({ imageSource }) => imageSource === null);
  const [isTaken, setTaken] = useState(false);
  const isNowTaken = !active && (isTaken || isEmpty);
  if (isNowTaken !== isTaken) setTaken(isNowTaken);
  return (
    <View>
      {!isNowTaken && still(view.scale)}
      {live?.(view.scale)}
      {screen}
    </View>
  );
}
