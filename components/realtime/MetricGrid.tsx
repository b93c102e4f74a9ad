/*
 * Lays metrics side by side in equal columns, with a divider between neighbours. A cell shows its
 * value, translated or as given, above its label. A tone both colours the value and picks its
 * pulse, so the two tables must use the same tone names.
 */
import { Fragment, memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { useAppTranslation } from '@/locales';
import type { RealtimeMetricItem } from './metrics';

/** A row of values; those that need the user's attention pulse. */
export const MetricGrid = ({ items }: { items: RealtimeMetricItem[] }) => (
  <View style={styles.grid}>
    {items.map(({ key, ...item }, index) => (
      <Fragment key={key}>
        {index > 0 && <View style={styles.divider} />}
        <Metric {...item} />
      </Fragment>
    ))}
  </View>
);

/**
 * The grid spreads an item into separate props, so memo can skip a cell whose fields are unchanged
 * even when the item object is new. A valueKey wins over a plain value.
 */
const Metric = memo(
  ({ labelKey, value, valueKey, tone, emphasize }: Omit<RealtimeMetricItem, 'key'>) => {
    const { t } = useAppTranslation();
    return (
      <View style={styles.item}>
        <Animated.View style={tone && PULSES[tone]}>
          <ThemedText
            isFramed
            style={[styles.value, emphasize && styles.emphasized, tone && styles[tone]]}
          >
            {valueKey ? t(valueKey) : value}
          </ThemedText>
        </Animated.View>
        <ThemedText style={styles.label}>{t(labelKey)}</ThemedText>
      </View>
    );
  },
);

/**
 * With alternate, one run fades out and the next fades back, so a full beat takes twice the
 * duration: 760 ms gives 1520, and 520 gives 1040.
 */
const pulse = (opacity: number, animationDuration: number) =>
  ({
    animationName: { from: { opacity: 1 }, to: { opacity } },
    animationDuration,
    animationTimingFunction: 'ease-in-out',
    animationIterationCount: 'infinite',
    animationDirection: 'alternate',
  }) as const;

/** No style sheet: in a browser that would lose the milliseconds. */
const PULSES = { warning: pulse(0.5, 760), danger: pulse(0.28, 520) };

/**
 * Without an offset the shadow spreads evenly round the letters.
 */
const glowing = (color: string) => ({
  color,
  textShadowColor: color,
  textShadowOffset: { width: 0, height: 0 },
  textShadowRadius: 6,
});

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', alignItems: 'center' },
  divider: { width: 1, height: 28, backgroundColor: colors.border },
  item: {
    flex: 1,
    minHeight: 54,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
  },
  value: {
    fontSize: 17,
    lineHeight: 22,
    fontWeight: '500',
    letterSpacing: 0.2,
    color: colors.ink,
    textAlign: 'center',
  },
  emphasized: { letterSpacing: 0 },
  warning: glowing('#F59E0B'),
  danger: glowing('#EF4444'),
  label: { fontSize: 10, lineHeight: 14, color: colors.grey, textAlign: 'center' },
});
