/*
 * Shows a month with its two neighbours side by side and moves them by one shared position,
 * counted in months. A swipe shifts the position directly; when it goes far enough, the owner is
 * asked for another month, and the new month prop sets off the effect that finishes the movement.
 * The owner must therefore answer onMonth with a new month, or the pages stay where the finger
 * left them.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { ignoreClicksOfDrag } from '@/platform/mouse-drag';
import type { MonthNumber } from './picker-dates';

interface MonthPagerProps {
  month: MonthNumber;
  onMonth: (month: MonthNumber) => void;
  height: number;
  renderMonth: (month: MonthNumber) => ReactNode;
}

/** The shown month between its neighbours; they follow a sideways swipe. */
export function MonthPager({ month, onMonth, height, renderMonth }: MonthPagerProps) {
  // Zero until the first layout, and no page is rendered before that.
  const [width, setWidth] = useState(0);
  const [origin] = useState(month);
  /** Months from the origin to what stands in the window; between two of them while it moves. */
  const position = useSharedValue(0);
  const target = month - origin;
  // Hides the global window inside this function.
  const window = useRef<View>(null);
  const dragged = useSharedValue(0);

  useEffect(() => {
    // Only the neighbours are rendered, so a step from 0 to 1 glides, while a jump from 0 to 12 is
    // set at once.
    const near = Math.abs(position.get() - target) < 2;
    position.set(near ? withTiming(target, { duration: 220 }) : target);
  }, [position, target]);

  useEffect(() => ignoreClicksOfDrag(window.current, () => dragged.get() === 1), [dragged]);

  const swipe = Gesture.Pan()
    .activeOffsetX([-10, 10])
    .failOffsetY([-15, 15])
    .onStart(() => {
      dragged.set(1);
    })
    .onChange(({ changeX }) => {
      // At a width of 350, a finger going 70 to the right takes the position from 0 to -0.2,
      // towards the month before. It stops one month from the target, where the pages end.
      const next = position.get() - changeX / width;
      position.set(Math.max(target - 1, Math.min(target + 1, next)));
    })
    .onFinalize(({ translationX, velocityX }, ended) => {
      // The click that ends a mouse drag comes just after this.
      dragged.set(withDelay(100, withTiming(0, { duration: 0 })));
      // Speed counts as well as distance: at a width of 350, -60 points at -500 a second give -60
      // - 75 = -135, more than a third (about 117), so the step is +1. A cancelled gesture gives
      // 0.
      const aim = translationX + velocityX * 0.15;
      const step = ended && Math.abs(aim) > width / 3 ? -Math.sign(aim) : 0;
      if (step === 0) position.set(withTiming(target, { duration: 220 }));
      else scheduleOnRN(onMonth, origin + target + step);
    });

  return (
    <GestureDetector gesture={swipe} touchAction="pan-y">
      <View
        ref={window}
        onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
        style={[styles.window, { height }]}
      >
        {(width ? [month - 1, month, month + 1] : []).map((each) => (
          <Page
            key={each}
            index={each - origin}
            position={position}
            width={width}
            hidden={each !== month}
          >
            {renderMonth(each)}
          </Page>
        ))}
      </View>
    </GestureDetector>
  );
}

interface PageProps {
  index: number;
  position: SharedValue<number>;
  width: number;
  hidden: boolean;
  children: ReactNode;
}

function Page({ index, position, width, hidden, children }: PageProps) {
  const place = useAnimatedStyle(() => ({
    transform: [{ translateX: (index - position.get()) * width }],
  }));
  return (
    <Animated.View aria-hidden={hidden} style={[StyleSheet.absoluteFill, place]}>
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ window: { overflow: 'hidden' } });
