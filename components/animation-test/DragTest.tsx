/*
 * Draws a circle on a Skia canvas and moves it with a pan gesture. Its place lives in shared
 * values that the gesture writes and the canvas reads directly, so a drag needs no React render.
 */
import { Canvas, Circle, Fill } from '@shopify/react-native-skia';
import { Dimensions, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useSharedValue, withSpring } from 'react-native-reanimated';

const { width, height } = Dimensions.get('window');

/** A circle that follows the finger and coasts on when it is let go. */
export function DragTest() {
  const x = useSharedValue(width / 2);
  const y = useSharedValue(height / 2);
  const startX = useSharedValue(x.get());
  const startY = useSharedValue(y.get());

  const drag = Gesture.Pan()
    .minDistance(1)
    .onBegin(() => {
      // `translationX` counts from the start of the gesture, so it needs a fixed base. From 200,
      // translations of 10 and then 25 give 210 and 225.
      startX.set(x.get());
      startY.set(y.get());
    })
    .onUpdate((event) => {
      console.log(event);
      x.set(startX.get() + event.translationX);
      y.set(startY.get() + event.translationY);
    })
    .onEnd(({ velocityX, velocityY }) => {
      // The spring aims a tenth of the velocity ahead: let go at 200 with 500, it settles at 250.
      x.set(withSpring(x.get() + velocityX / 10, { velocity: velocityX }));
      y.set(withSpring(y.get() + velocityY / 10, { velocity: velocityY }));
    });

  return (
    <GestureDetector gesture={drag}>
      <View style={styles.fill}>
        <Canvas style={styles.fill}>
          <Fill color="#3B1512" />
          <Circle cx={x} cy={y} r={50} color="#FF3333" />
        </Canvas>
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
