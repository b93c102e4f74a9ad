/*
 * Floats a round button over a page and opens two actions around it. The outer component owns the
 * place: shared values hold the offset from the starting corner, a pan gesture changes them, and
 * springs bring the button back inside the page. The inner Menu owns only whether it is open and
 * to which sides, and asks for the free room at the moment it opens. Both take their measures from
 * useMenuSize, so the box around the button fits the items placed in it.
 */
import { type ComponentType, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import type { SvgProps } from 'react-native-svg';
import { colors } from '@/components/theme/colors';
import { useFramedScale } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { ignoreClicksOfDrag } from '@/platform/mouse-drag';
import { keepInside, roomBefore, SIZE, START } from './floating-place';
import { MenuCross } from './menu-drawings';

interface MenuItem {
  /**
   * The component itself, not an element, so that the menu can set its size.
   */
  drawing: ComponentType<SvgProps>;
  text: string;
  onPress: () => void;
}

interface SuspendButtonProps {
  /** Its menu is closed when it comes back. */
  hidden: boolean;
  topMenu: MenuItem;
  leftMenu: MenuItem;
}

/** Between the button and the items of its menu. */
const GAP = 10;

/** An item has up to two lines of text, whose words need more room with larger letters. */
function useMenuSize() {
  // With SIZE 60 and a scale of 1.5, an item is 90 wide and stands out 15 on each side. The menu
  // then reaches 15 + 10 + 90 = 115 sideways and 60 + 54 + 10 = 124 up or down.
  const scale = useFramedScale();
  const width = SIZE * scale;
  /** How far an item above the button stands out on each side of it. */
  const overhang = (width - SIZE) / 2;
  /** How far the menu reaches from the button. */
  const reach = { x: overhang + GAP + width, y: SIZE + 36 * scale + GAP };
  return { width, overhang, reach };
}

/**
 * How long the button still counts as dragged after the gesture, so that a click arriving just
 * after the release is taken as part of the drag.
 */
const CLICK_MS = 140;

/** A round button with a menu of two items. It floats over its page and can be dragged aside. */
export function SuspendButton({ hidden, ...menu }: SuspendButtonProps) {
  // Zero until the first layout has told the page's size.
  const [{ width, height }, setPage] = useState({ width: 0, height: 0 });
  // Offsets from the starting place, so negative values lead left and, for y, up. They live out
  // here and not in Menu, so the button keeps its place while it is hidden.
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  const startX = useSharedValue(0);
  const startY = useSharedValue(0);
  const isDragged = useSharedValue(0);
  const { reach } = useMenuSize();
  const box = useRef<View>(null);

  // The window may have become smaller.
  useEffect(() => {
    // Without a size the limits make no sense: a room of 0 would push x from 0 to 60 + 8 + 20 =
    // 88, out of the page.
    if (!width) return;
    // On a page 400 wide x may run from 60 + 8 + 20 - 400 = -312 to 20 - 8 = 12, so an offset of
    // -350 springs to -312.
    x.set(withSpring(keepInside(x.get(), START.right, width)));
    y.set(withSpring(keepInside(y.get(), START.bottom, height)));
  }, [width, height, x, y]);

  // The box exists only while the button is shown, so the listener is set again when hidden
  // changes. What the call returns serves as the effect's cleanup.
  useEffect(
    () => (hidden ? undefined : ignoreClicksOfDrag(box.current, () => isDragged.get() === 1)),
    [hidden, isDragged],
  );

  // The pan begins only after about two points of movement, which leaves a plain tap to the
  // button.
  const pan = Gesture.Pan()
    .activeOffsetX([-2, 2])
    .activeOffsetY([-2, 2])
    .onStart(() => {
      isDragged.set(1);
      // The translation counts from the start of each gesture, so the offset reached before has to
      // be added: -50 and a move of -30 give -80. Otherwise a second drag would jump back.
      startX.set(x.get());
      startY.set(y.get());
    })
    .onUpdate(({ translationX, translationY }) => {
      // Not limited during the drag: the button follows the finger past the edge and springs back
      // on release.
      x.set(startX.get() + translationX);
      y.set(startY.get() + translationY);
    })
    .onEnd(() => {
      x.set(withSpring(keepInside(x.get(), START.right, width)));
      y.set(withSpring(keepInside(y.get(), START.bottom, height)));
    })
    .onFinalize(() => {
      // onFinalize also runs for a gesture that never became active. The timing of 0 ms makes the
      // value drop at once when the delay is over.
      isDragged.set(withDelay(CLICK_MS, withTiming(0, { duration: 0 })));
    });

  const moved = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }],
  }));

  // On a page 400 wide, x = 0 leaves 320 points before the button, enough for a reach of 70. At x
  // = -300 only 20 are left, and the menu opens behind it.
  const findSides = () => ({
    above: roomBefore(y.get(), START.bottom, height) >= reach.y,
    before: roomBefore(x.get(), START.right, width) >= reach.x,
  });

  // The box is larger than the button by the menu's reach on all sides, and is shifted out by as
  // much: right 20 - 70 = -50 with a padding of 70 puts the button at 20 again. Menu is unmounted
  // with the box, which is why it comes back closed.
  return (
    <View style={styles.page} onLayout={({ nativeEvent }) => setPage(nativeEvent.layout)}>
      {!hidden && (
        <GestureDetector gesture={pan}>
          <Animated.View
            ref={box}
            pointerEvents="box-none"
            style={[
              styles.box,
              {
                right: START.right - reach.x,
                bottom: START.bottom - reach.y,
                paddingHorizontal: reach.x,
                paddingVertical: reach.y,
              },
              moved,
            ]}
          >
            <Menu {...menu} findSides={findSides} />
          </Animated.View>
        </GestureDetector>
      )}
    </View>
  );
}

interface MenuProps extends Pick<SuspendButtonProps, 'topMenu' | 'leftMenu'> {
  /** Where there is room for it now: else it opens below the button, or behind it. */
  findSides: () => { above: boolean; before: boolean };
}

function Menu({ topMenu, leftMenu, findSides }: MenuProps) {
  const { t } = useAppTranslation();
  // Also tells whether the menu is open: undefined means closed. The sides are fixed on opening,
  // so the items don't switch sides during a drag.
  const [sides, setSides] = useState<ReturnType<typeof findSides>>();
  const turn = useSharedValue(0);
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${turn.get() * 45}deg` }] }));

  // Both lines read the sides of the current render, so the items and the turn of the cross go the
  // same way.
  const toggle = () => {
    setSides(sides ? undefined : findSides());
    turn.set(withSpring(sides ? 0 : 1));
  };
  const { width, overhang, reach } = useMenuSize();
  // Centres a wider item on the button: at a scale of 1.5 it starts at 115 - 15 = 100 and ends at
  // 190, around a button from 115 to 175.
  const inLine = { left: reach.x - overhang };
  const beside = { bottom: reach.y };
  // Measured from the far side of the box: past the padding, the button and the gap. Used as
  // bottom it puts the item above the button, used as top below it.
  const far = reach.y + SIZE + GAP;
  // Closes the menu before it runs the action, so the menu isn't left open over whatever the
  // action shows.
  const item = ({ drawing: Drawing, text, onPress }: MenuItem, place: object) => (
    <Pressable
      accessibilityRole="button"
      onPress={() => {
        toggle();
        onPress();
      }}
      style={({ pressed }) => [styles.item, { width }, place, pressed && styles.pressed]}
    >
      <Drawing width={SIZE} height={SIZE} />
      <ThemedText isFramed style={styles.text}>
        {text}
      </ThemedText>
    </Pressable>
  );

  return (
    <>
      {sides && item(topMenu, { ...inLine, ...(sides.above ? { bottom: far } : { top: far }) })}
      {sides && item(leftMenu, { ...beside, ...(sides.before ? { left: 0 } : { right: 0 }) })}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t('t_more_function')}
        // Two taps open it.
        meaning={sides ? 'close' : 'open'}
        aria-expanded={sides !== undefined}
        hitSlop={8}
        onPress={toggle}
        style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      >
        <Animated.View style={turned}>
          <MenuCross width={0.6 * SIZE} height={0.6 * SIZE} />
        </Animated.View>
      </Pressable>
    </>
  );
}

const shadow = '0 4px 14px rgba(17, 24, 39, 0.22)';

/**
 * The page covers everything but lets touches through to what lies under it, and cuts off the
 * parts of the box that reach over its edge.
 */
const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none', overflow: 'hidden' },
  // Holds the menu on each side: a phone hears no touch outside of it.
  box: { position: 'absolute', pointerEvents: 'box-none' },
  button: {
    width: SIZE,
    height: SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: SIZE / 2,
    backgroundColor: colors.tint,
    boxShadow: shadow,
  },
  pressed: { opacity: 0.85 },
  item: {
    position: 'absolute',
    paddingBottom: 6,
    alignItems: 'center',
    borderRadius: 14,
    backgroundColor: colors.white,
    boxShadow: shadow,
  },
  text: { fontSize: 12, lineHeight: 14, fontWeight: '600', textAlign: 'center' },
});
