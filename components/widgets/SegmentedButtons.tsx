/*
 * Draws a row of tabs of equal width, one of which is marked as selected. The selection comes from
 * the owner's `value` or, where that is missing, from state that the row keeps itself. A press
 * writes that state and tells the owner, and the next render compares each item with the result.
 */
import { Fragment, useState } from 'react';
import {
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { colors } from '@/components/theme/colors';
import { useFramedScale } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';

export interface SegmentItem {
  /**
   * Serves as React key and as what the selection is compared with, so it must be unique within a
   * list.
   */
  value: string;
  /** Shown as it is. */
  label: string;
}

interface SegmentedButtonsProps {
  list?: readonly SegmentItem[];
  /** Without it the row keeps its own selection. */
  value?: string | null;
  /**
   * Also called for a press on the tab that is already selected.
   */
  onValueChange?: (value: string) => void;
  showDivider?: boolean;
  style?: StyleProp<ViewStyle>;
}

export function SegmentedButtons({
  list = [],
  value,
  onValueChange,
  showDivider = true,
  style,
}: SegmentedButtonsProps) {
  // Read at the first render only: if the list is empty then and filled later, `own` stays ''
  // until a press.
  const [own, setOwn] = useState(list[0]?.value ?? '');
  // Both null and undefined fall back to `own`, but '' counts as a given value.
  const selected = value ?? own;
  // A label that turns bold stays in one line.
  const room = useWindowDimensions().width / useFramedScale();
  // A window 390 wide with letters at 1.3 leaves a room of 300, so labels take size 14. At 1.6 it
  // is about 244, where both narrow styles apply and the later one wins with 13.
  return (
    <View accessibilityRole="tablist" style={[styles.row, style]}>
      {list.map((item, index) => {
        const active = item.value === selected;
        return (
          <Fragment key={item.value}>
            {showDivider && index > 0 && <View style={styles.divider} />}
            <Pressable
              accessibilityRole="tab"
              accessibilityState={{ selected: active }}
              onPress={() => {
                // Kept under a given `value` too, where it shows only once that becomes null.
                setOwn(item.value);
                onValueChange?.(item.value);
              }}
              style={({ pressed }) => [styles.tab, pressed && styles.pressed]}
            >
              <ThemedText
                isFramed
                style={[
                  styles.label,
                  room < 375 && styles.narrowLabel,
                  room < 260 && styles.smallLabel,
                  active && styles.activeLabel,
                ]}
              >
                {item.label}
              </ThemedText>
              {active && <View style={styles.mark} />}
            </Pressable>
          </Fragment>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  divider: { width: 1, height: 20, backgroundColor: '#ddd' },
  tab: {
    flex: 1,
    minHeight: 44,
    alignSelf: 'stretch',
    paddingHorizontal: 1,
    paddingVertical: 7,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.7 },
  label: { lineHeight: 22, color: '#989898', textAlign: 'center' },
  narrowLabel: { fontSize: 14 },
  smallLabel: { fontSize: 13 },
  activeLabel: { fontWeight: 'bold', color: '#050f1a' },
  mark: {
    position: 'absolute',
    bottom: 0,
    width: 24,
    height: 4,
    borderRadius: 2,
    backgroundColor: colors.blue,
  },
});
