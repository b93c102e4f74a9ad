import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { type ComposedGesture, GestureDetector } from 'react-native-gesture-handler';
import { stopGliding } from '@/platform/stop-gliding';

/** Takes the touches, over the canvas. By itself, for every render sets all gestures up anew. */
export const TouchSurface = memo(({ gesture }: { gesture: ComposedGesture }) => (
  <GestureDetector gesture={gesture}>
    <View
      ref={stopGliding}
      style={StyleSheet.absoluteFill}
      collapsable={false}
      // Or a browser follows a tap up with a click: on a button of the question that it has opened.
      onTouchEnd={(event) => event.cancelable && event.preventDefault()}
    />
  </GestureDetector>
));
