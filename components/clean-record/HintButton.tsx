/*
 * Shows a help icon that opens a small card with an arrow pointing back at it. A press measures
 * where the icon is in the window; that place both opens the card and positions it, and closing
 * sets it back to null.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { SheetWindow } from '@/components/widgets/SheetWindow';

const ICON = 24;
const CARD_WIDTH = 260;
const MARGIN = 12;
const ARROW = 10;
/** Enough for the longest hint, in any language. */
const CARD_ROOM = 220;

/** A question mark that tells more when it is pressed. */
export function HintButton({ hint }: { hint: string }) {
  const button = useRef<View>(null);
  const { width } = useWindowDimensions();
  /** Where the button is in the window, while the hint shows. */
  const [place, setPlace] = useState<{ x: number; y: number } | null>(null);
  // Measured at each press, since the page may have scrolled in the meantime. The answer comes in
  // a callback, and the card opens with it.
  const open = () => button.current?.measureInWindow((x, y) => setPlace({ x, y }));

  const { x, y } = place ?? { x: 0, y: 0 };
  // Above the icon if there is room for the card, otherwise below it.
  const isAbove = y > CARD_ROOM;
  const middle = x + ICON / 2;
  // Centred on the icon but kept within the margins. In a window 390 wide, an icon at x 340 has
  // its middle at 352; centring would give 222, and the limit is 390 - 260 - 12 = 118. The arrow
  // then sits at 352 - 118 - 5 = 229 and still points at the icon.
  const left = Math.max(MARGIN, Math.min(middle - CARD_WIDTH / 2, width - CARD_WIDTH - MARGIN));
  return (
    <>
      <Pressable
        ref={button}
        accessibilityRole="button"
        accessibilityLabel={hint}
        hitSlop={8}
        onPress={open}
        style={fading(styles.button)}
      >
        <Ionicons name="help-circle-outline" size={ICON} color="rgba(153,153,153,1.00)" />
      </Pressable>
      <SheetWindow
        visible={place !== null}
        onClose={() => setPlace(null)}
        animationType="fade"
        overlayStyle={styles.mask}
      >
        <View
          style={[
            styles.card,
            { left, top: isAbove ? y - ARROW : y + ICON + ARROW },
            isAbove && styles.above,
          ]}
        >
          <View
            style={[
              styles.arrow,
              isAbove ? styles.arrowDown : styles.arrowUp,
              { left: middle - left - ARROW / 2 },
            ]}
          />
          <ThemedText isFramed style={styles.hint}>
            {hint}
          </ThemedText>
        </View>
      </SheetWindow>
    </>
  );
}

const border = { borderColor: colors.border, borderWidth: 1 };

/**
 * The arrow is a turned square, half of it outside the card. The extra 1 makes up for the card's
 * border, and the two sides without a border are those that lie inside the card, so no line
 * crosses it.
 */
const styles = StyleSheet.create({
  button: { width: ICON, height: ICON },
  mask: { backgroundColor: 'transparent' },
  card: {
    position: 'absolute',
    width: CARD_WIDTH,
    padding: 12,
    borderRadius: 8,
    backgroundColor: colors.white,
    boxShadow: '0 2px 8px rgba(17, 24, 39, 0.12)',
    ...border,
  },
  /** By its own height. */
  above: { transform: [{ translateY: '-100%' }] },
  arrow: {
    position: 'absolute',
    width: ARROW,
    height: ARROW,
    backgroundColor: colors.white,
    transform: [{ rotate: '45deg' }],
    ...border,
  },
  arrowDown: { bottom: -ARROW / 2 - 1, borderTopWidth: 0, borderLeftWidth: 0 },
  arrowUp: { top: -ARROW / 2 - 1, borderBottomWidth: 0, borderRightWidth: 0 },
  hint: { fontSize: 14, lineHeight: 20, color: '#333' },
});
