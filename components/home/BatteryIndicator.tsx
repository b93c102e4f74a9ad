/*
 * Draws the battery as a small figure with a bar, and the percentage beside it in the same colour.
 * The figure is hidden from screen readers, which get the percentage as text. While the charge is
 * unknown there is no bar, and "--" stands in muted colour.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { getBatteryColor, getBatteryVisualState } from './battery';

interface BatteryIndicatorProps {
  /** Percent; null before the robot has told it. */
  battery: number | null;
  charging: boolean;
}

export function BatteryIndicator({ battery, charging }: BatteryIndicatorProps) {
  // Only null is unknown; an empty battery, 0, is a known value with a bar and a text.
  const isKnown = battery !== null;
  const color = isKnown
    ? getBatteryColor(getBatteryVisualState(battery, charging))
    : designTokens.TEXT_COLOR_MUTED;
  // Rounded, then held between 0 and 100: 104.6 becomes 105 and shows 100%. The "|| 0" catches
  // NaN, which would pass through min and max. The constant type lets the same string serve as a
  // width.
  const percent = `${Math.min(Math.max(Math.round(battery ?? 0) || 0, 0), 100)}%` as const;
  return (
    <View style={styles.row}>
      <View aria-hidden style={styles.figure}>
        <View style={styles.body}>
          {isKnown && <View style={[styles.bar, { width: percent, backgroundColor: color }]} />}
        </View>
        <View style={styles.cap} />
        {charging && (
          <View style={styles.flash}>
            <Ionicons name="flash" size={10} color={colors.white} />
          </View>
        )}
      </View>
      <ThemedText isFramed style={[styles.percent, { color }]}>
        {isKnown ? percent : '--'}
      </ThemedText>
    </View>
  );
}

/**
 * Border and padding leave the bar 28 - 3 - 4 = 21 wide, so 50% is 10.5. At 5% it would be about
 * 1, where minWidth keeps 3 visible. The flash is as wide as the body, so it is centred on that
 * and not on the cap.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  figure: { width: 34, height: 18, flexDirection: 'row', alignItems: 'center' },
  body: {
    width: 28,
    height: 14,
    padding: 2,
    borderWidth: 1.5,
    borderRadius: 4,
    borderColor: '#CBD5E1',
    backgroundColor: '#F8FAFC',
  },
  bar: { height: '100%', minWidth: 3, borderRadius: 1.5 },
  cap: {
    width: 3,
    height: 8,
    borderTopRightRadius: 2,
    borderBottomRightRadius: 2,
    backgroundColor: '#CBD5E1',
  },
  flash: {
    position: 'absolute',
    width: 28,
    height: 18,
    alignItems: 'center',
    justifyContent: 'center',
  },
  percent: { fontWeight: '600' },
});
