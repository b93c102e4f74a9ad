import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { usePressRule } from '@/components/widgets/use-press-rule';
import { clampNumber, nearestStep, type Range } from './values';

interface ValueSliderProps extends Range {
  /** What a screen reader calls it. */
  label: string;
  /** The thumb stands here; out of range it stands at the end. */
  value: number;
  disabled?: boolean;
  /** Each new step that a finger, a mouse or a key reaches. */
  onChange: (value: number) => void;
  /** Once for each drag, tap or key, however it ends. */
  onEnd?: (value: number) => void;
}

const THUMB = 22;
/** So far from its middle a finger still takes the thumb; elsewhere it calls the thumb. */
const REACH = 22;

/** In steps. */
const KEYS: Partial<Record<string, number>> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
};

/** The screen holds the value: the thumb follows only once `value` does. */
export function ValueSlider(props: ValueSliderProps) {
  const { label, value, min, max, step, disabled = false } = props;
  const latest = useRef(props);
  useEffect(() => {
    latest.current = props;
  });
  const { heard, isMeant } = usePressRule(label);
  const [hand] = useState(() => createHand(() => latest.current, isMeant));

  const gesture = useMemo(() => {
    const drag = Gesture.Pan()
      .runOnJS(true)
      .enabled(!disabled)
      .maxPointers(1)
      // Up and down it is the page that moves.
      .activeOffsetX([-6, 6])
      .failOffsetY([-10, 10])
      .onBegin(({ x }) => hand.touch(x))
      .onStart(hand.take)
      .onUpdate(({ x }) => hand.moveTo(x))
      .onFinalize(hand.letGo);
    const tap = Gesture.Tap()
      .runOnJS(true)
      .enabled(!disabled)
      .maxDistance(6)
      .onEnd(({ x }, finished) => finished && hand.call(x));
    return Gesture.Exclusive(drag, tap);
  }, [hand, disabled]);

  // Of a keyboard, which React Native's types leave out.
  const keyboard = {
    onKeyDown(event: { nativeEvent: { key: string }; preventDefault(): void }) {
      const steps = KEYS[event.nativeEvent.key];
      if (!steps || disabled) return;
      event.preventDefault();
      hand.take();
      hand.stepBy(steps);
    },
    onKeyUp: hand.letGo,
  };
  const part = partOf(value, { min, max, step });

  return (
    // Without it a browser leaves no vertical scrolling to the page.
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <View
        {...heard}
        accessible
        accessibilityRole="adjustable"
        accessibilityLabel={label}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent }) => {
          if (disabled) return;
          hand.take();
          hand.stepBy(nativeEvent.actionName === 'increment' ? 1 : -1);
          hand.letGo();
        }}
        aria-disabled={disabled}
        aria-valuemin={min}
        aria-valuemax={max}
        aria-valuenow={value}
        // Phones know whole numbers alone.
        aria-valuetext={String(value)}
        tabIndex={disabled ? -1 : 0}
        {...keyboard}
        onBlur={hand.letGo}
        onLayout={({ nativeEvent }) => hand.measure(nativeEvent.layout.width)}
        style={[styles.area, disabled && styles.disabled]}
      >
        <View style={styles.track} />
        <View style={[styles.track, styles.filled, { width: `${part * 100}%` }]} />
        <View style={[styles.thumb, { left: `${part * 100}%`, marginLeft: -part * THUMB }]} />
      </View>
    </GestureDetector>
  );
}

const partOf = (value: number, { min, max }: Range) =>
  max > min ? clampNumber((value - min) / (max - min), 0, 1) : 0;

/** What a finger, a mouse or a key does to the slider. */
function createHand(read: () => ValueSliderProps, isMeant: () => boolean) {
  /** The way of the thumb. */
  let travel = 1;
  const thumbAt = () => THUMB / 2 + partOf(read().value, read()) * travel;
  /** Where a finger came down, from the middle of the thumb; 0 when that has to come to the finger. */
  let offset = 0;
  /** The value that it has reached; nothing while the slider is not held. */
  let reached: number | undefined;

  const take = () => {
    reached ??= read().value;
  };
  const reach = (wanted: number) => {
    const value = nearestStep(wanted, read());
    if (reached === undefined || value === reached) return;
    reached = value;
    read().onChange(value);
  };
  const moveTo = (x: number) => {
    const { min, max } = read();
    reach(min + ((x - offset - THUMB / 2) / travel) * (max - min));
  };
  const letGo = () => {
    const value = reached;
    reached = undefined;
    if (value !== undefined) read().onEnd?.(value);
  };
  return {
    measure(width: number) {
      travel = Math.max(1, width - THUMB);
    },
    touch(x: number) {
      offset = x - thumbAt();
      if (Math.abs(offset) > REACH) offset = 0;
    },
    take,
    moveTo,
    stepBy: (steps: number) => reach((reached ?? 0) + steps * read().step),
    letGo,
    /** A tap beside the thumb. */
    call(x: number) {
      if (!isMeant() || Math.abs(x - thumbAt()) <= REACH) return;
      offset = 0;
      take();
      moveTo(x);
      letGo();
    },
  };
}

export interface SettingSliderRowProps extends ValueSliderProps {
  /** Follows the value without a blank. */
  unit?: string;
}

/** The label, and below it the slider with its value. */
export const SettingSliderRow = memo(({ unit = '', ...slider }: SettingSliderRowProps) => (
  <View style={styles.row}>
    <ThemedText style={styles.label}>{slider.label}</ThemedText>
    <View style={styles.line}>
      <ValueSlider {...slider} />
      <ThemedText style={styles.value}>{`${slider.value}${unit}`}</ThemedText>
    </View>
  </View>
));

const styles = StyleSheet.create({
  // As high as a finger needs.
  area: { flex: 1, height: 44, justifyContent: 'center' },
  disabled: { opacity: 0.5 },
  track: {
    ...designTokens.COMMON_SLIDER_TRACK_STYLE,
    position: 'absolute',
    left: 0,
    right: 0,
  },
  filled: { ...designTokens.COMMON_SLIDER_TRACK_ACTIVE_STYLE, right: undefined },
  thumb: {
    ...designTokens.COMMON_SLIDER_THUMB_STYLE,
    position: 'absolute',
    width: THUMB,
    height: THUMB,
    borderRadius: THUMB / 2,
  },
  row: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 4, backgroundColor: colors.white },
  label: { lineHeight: 22 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  value: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, minWidth: 48, textAlign: 'right' },
});
