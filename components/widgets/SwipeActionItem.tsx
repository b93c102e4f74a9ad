import Ionicons from '@expo/vector-icons/Ionicons';
import {
  type ComponentProps,
  type ReactNode,
  type Ref,
  useEffect,
  useImperativeHandle,
  useRef,
} from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { colors } from '@/components/theme/colors';
import { useFramedScale } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { ignoreClicksOfDrag } from '@/platform/mouse-drag';
import { UNSEEN } from './press-rule';
import { opensOnRelease } from './swipe-rules';

export interface SwipeAction {
  key: string;
  /** Shown as it is. */
  label: string;
  iconName?: ComponentProps<typeof Ionicons>['name'];
  backgroundColor: string;
  textColor?: string;
  onPress: () => void;
}

export interface SwipeActionItemHandle {
  openActions(): void;
  closeActions(): void;
}

interface SwipeActionItemProps {
  ref?: Ref<SwipeActionItemHandle>;
  /** Left to right. */
  actions: readonly SwipeAction[];
  /** A tap on the closed row; a tap on the open one closes it. */
  onPress?: () => void;
  /** Taps still count. */
  disabled?: boolean;
  /** Taps tick the row: whether it is ticked. */
  checked?: boolean;
  actionWidth?: number;
  wrapperStyle?: StyleProp<ViewStyle>;
  surfaceStyle?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  /** A row with buttons of its own draws itself and calls `press` for a tap beside them. */
  children?: ReactNode | ((press: () => void) => ReactNode);
}

const SPRING_CONFIG = { damping: 18, stiffness: 200, mass: 0.8 };
const PRESS_LOCK_DURATION = 140;

/** A list row that slides left and uncovers its actions. */
export function SwipeActionItem({
  ref,
  actions,
  onPress,
  disabled = false,
  checked,
  actionWidth = 72,
  wrapperStyle,
  surfaceStyle,
  contentStyle,
  children,
}: SwipeActionItemProps) {
  const width = actionWidth * useFramedScale();
  const travel = width * actions.length;
  const enabled = !disabled && travel > 0;
  const translateX = useSharedValue(0);
  const startTranslateX = useSharedValue(0);
  const isSwipedOpen = useSharedValue(false);
  const pressLock = useSharedValue(0);
  const surface = useRef<View>(null);

  const settle = (open: boolean) => {
    'worklet';
    isSwipedOpen.set(open);
    translateX.set(withSpring(open ? -travel : 0, SPRING_CONFIG));
  };

  useImperativeHandle(ref, () => ({
    openActions: () => settle(enabled),
    closeActions: () => settle(false),
  }));

  // biome-ignore lint/correctness/useExhaustiveDependencies: only the change of state closes it
  useEffect(() => {
    if (!enabled) settle(false);
  }, [enabled]);

  useEffect(() => ignoreClicksOfDrag(surface.current, () => pressLock.get() === 1), [pressLock]);

  const pan = Gesture.Pan()
    .enabled(enabled)
    .activeOffsetX([-12, 12])
    .failOffsetY([-10, 10])
    .onStart(() => {
      pressLock.set(1);
      startTranslateX.set(translateX.get());
    })
    .onUpdate(({ translationX }) => {
      translateX.set(Math.min(0, Math.max(-travel, startTranslateX.get() + translationX)));
    })
    .onEnd(({ velocityX }, finished) => {
      const release = { x: translateX.get(), velocity: velocityX, travel };
      settle(finished && opensOnRelease({ ...release, wasOpen: isSwipedOpen.get() }));
    })
    .onFinalize(() => {
      pressLock.set(withDelay(PRESS_LOCK_DURATION, withTiming(0, { duration: 0 })));
    });

  const moved = useAnimatedStyle(() => ({ transform: [{ translateX: translateX.get() }] }));

  // At rest the colours would shine through round rounded corners. Fully clear views are lost to
  // screen readers, which have no other way to the actions.
  const uncovered = useAnimatedStyle(() => ({ opacity: translateX.get() < 0 ? 1 : 0.02 }));

  const press = () => {
    if (pressLock.get()) return;
    if (isSwipedOpen.get()) settle(false);
    else onPress?.();
  };

  return (
    <View style={[styles.frame, wrapperStyle]}>
      {enabled && (
        <Animated.View style={[styles.actions, uncovered]}>
          {actions.map(({ textColor = colors.white, ...action }) => (
            <Pressable
              key={action.key}
              accessibilityRole="button"
              // The last touch may have uncovered it.
              alwaysAfter={UNSEEN}
              onPress={() => {
                settle(false);
                action.onPress();
              }}
              style={({ pressed }) => [
                styles.action,
                { width, backgroundColor: action.backgroundColor },
                pressed && styles.pressed,
              ]}
            >
              {action.iconName && <Ionicons name={action.iconName} size={20} color={textColor} />}
              <ThemedText isFramed style={[styles.label, { color: textColor }]}>
                {action.label}
              </ThemedText>
            </Pressable>
          ))}
        </Animated.View>
      )}
      {/* Without it a browser leaves no vertical scrolling to the list. */}
      <GestureDetector gesture={pan} touchAction="pan-y">
        <Animated.View ref={surface} style={[styles.surface, surfaceStyle, moved]}>
          {typeof children === 'function' ? (
            children(press)
          ) : onPress ? (
            <Pressable
              accessibilityRole={checked === undefined ? 'button' : 'checkbox'}
              aria-checked={checked}
              onPress={press}
              style={contentStyle}
            >
              {children}
            </Pressable>
          ) : (
            <View style={contentStyle}>{children}</View>
          )}
        </Animated.View>
      </GestureDetector>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden' },
  actions: { position: 'absolute', top: 0, right: 0, bottom: 0, flexDirection: 'row' },
  action: { paddingHorizontal: 4, gap: 4, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.85 },
  // Stretched, a word wider than the button breaks instead of running into the next one.
  label: {
    alignSelf: 'stretch',
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '500',
    textAlign: 'center',
  },
  // Hides the actions.
  surface: { backgroundColor: colors.white },
});
