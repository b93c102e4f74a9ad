/*
 * Shows the grid spacing held in the map store and, on a press, writes the next one back. The
 * store subscription then brings the new value into the label. A given onToggle replaces that
 * write, so the label changes only if the caller changes the stored spacing.
 */
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { LARGEST_FRAMED_TEXT } from '@/lib/letters';
import { getNextGridSpacing } from '../scene/settings';
import { useMapStore } from '../scene/stores';

interface Props {
  /** Takes centimetres. */
  format?(centimetres: number): string;
  /** Instead of switching to the next spacing. */
  onToggle?(): void;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  disabled?: boolean;
}

/** Shows how far the grid's lines are apart, and switches to the next distance. */
export function GridSpacingToggleButton({
  format = (centimetres) => `${centimetres}cm`,
  onToggle,
  style,
  textStyle,
  disabled = false,
}: Props) {
  // In scene units of ten centimetres: a stored 5 reads 50cm in the default format.
  const spacing = useMapStore((state) => state.gridSpacing);
  const setGridSpacing = useMapStore((state) => state.setGridSpacing);
  // Later entries of the style list win, so the caller's style can override even the pressed and
  // disabled looks.
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      hitSlop={10}
      onPress={onToggle ?? (() => setGridSpacing(getNextGridSpacing(spacing)))}
      style={({ pressed }) => [
        styles.button,
        pressed && styles.pressed,
        disabled && styles.disabled,
        style,
      ]}
    >
      <Text maxFontSizeMultiplier={LARGEST_FRAMED_TEXT} style={[styles.text, textStyle]}>
        {format(spacing * 10)}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    minWidth: 56,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 8,
    backgroundColor: 'rgba(17, 24, 28, 0.72)',
  },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.4 },
  text: { color: '#FFFFFF', fontSize: 13, fontVariant: ['tabular-nums'] },
});
