import { Canvas, Group } from '@shopify/react-native-skia';
import { StyleSheet } from 'react-native';
import { CANVAS_COLOR, type SceneCanvasProps } from './types';
import { useFade } from './use-fade';

/**
 * The drawing of the map, filling its parent. A phone's graphics chip draws the recorded layers anew
 * in every frame; a browser moves a finished picture (SceneCanvas.web.tsx).
 */
export function SceneCanvas({ view, still, live, screen, opacity }: SceneCanvasProps) {
  const fade = useFade(opacity);
  return (
    <Canvas style={styles.canvas}>
      <Group transform={view.translateTransform} layer={fade}>
        <Group transform={view.scaleRotateTransform}>
          {still(view.scale)}
          {live?.(view.scale)}
        </Group>
      </Group>
      {screen}
    </Canvas>
  );
}

const styles = StyleSheet.create({
  canvas: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    backgroundColor: CANVAS_COLOR,
  },
});
