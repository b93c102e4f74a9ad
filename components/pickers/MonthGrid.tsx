/*
 * Draws one month as rows of weeks, marks the chosen days and tells the owner of a pressed day. It
 * holds no state: the choice arrives as dates, dayMark turns it into a mark for a day, and the
 * mark picks band, disc and text style from the tables at the end. The owner answers a press with
 * new dates, and those bring the next drawing.
 */
import { memo } from 'react';
import { StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import type { CalendarNames } from './calendar-names';
import {
  type DayMark,
  dateIn,
  dayMark,
  type MonthNumber,
  type PickerDate,
  type SelectionMode,
  today,
  weeksOf,
} from './picker-dates';

/** In points. */
export const WEEK_HEIGHT = 44;

interface MonthGridProps {
  month: MonthNumber;
  dates: readonly PickerDate[];
  mode: SelectionMode;
  names: CalendarNames;
  /**
   * Must stay the same function between renders, or memo sees a changed prop and draws the whole
   * month again.
   */
  onPressDay: (day: PickerDate) => void;
  /** Beside the window the Tab key passes its days over. */
  isShown: boolean;
}

export const MonthGrid = memo(function MonthGrid({
  month,
  dates,
  mode,
  names,
  onPressDay,
  isShown,
}: MonthGridProps) {
  const current = today();
  return weeksOf(month).map((week, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: weeks have no other name
    <View key={index} style={styles.week}>
      {week.map((day, weekday) => {
        // biome-ignore lint/suspicious/noArrayIndexKey: a day of another month has no other name
        if (!day) return <View key={`of-other-month-${weekday}`} style={styles.day} />;
        const date = dateIn(month, day);
        // Falsy for a day that is not chosen. The layers are drawn in the order band, disc,
        // number, so the number ends on top. In its style the mark comes after today, so a chosen
        // today takes the colour of the mark.
        const mark = dayMark(date, dates, mode);
        return (
          <Pressable
            key={date}
            accessibilityRole="button"
            accessibilityLabel={names.day(date)}
            accessibilityState={{ selected: !!mark }}
            tabIndex={isShown ? 0 : -1}
            onPress={() => onPressDay(date)}
            style={styles.day}
          >
            {mark && bands[mark] && <View style={[styles.band, bands[mark]]} />}
            {mark && discs[mark] && <View style={[styles.disc, discs[mark]]} />}
            <ThemedText
              isFramed
              style={[styles.number, date === current && styles.today, mark && numbers[mark]]}
            >
              {day}
            </ThemedText>
            {mark === 'single' && mode !== 'range' && <View style={styles.dot} />}
          </Pressable>
        );
      })}
    </View>
  ));
});

/**
 * In a week of 44 points the band is 44 - 4 - 4 = 36 high, just as high as the disc, so the two
 * meet without a step.
 */
const styles = StyleSheet.create({
  week: { height: WEEK_HEIGHT, flexDirection: 'row' },
  day: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  number: { fontSize: 15, lineHeight: 20, color: colors.ink, fontVariant: ['tabular-nums'] },
  today: { color: colors.deepBlue, fontWeight: '700' },
  band: { position: 'absolute', top: 4, bottom: 4, backgroundColor: '#E8F0FF' },
  disc: { position: 'absolute', width: 36, height: 36, borderRadius: 18 },
  dot: {
    position: 'absolute',
    bottom: 8,
    width: 4,
    height: 4,
    borderRadius: 2,
    backgroundColor: '#F59E0B',
  },
});

const endDisc: ViewStyle = { backgroundColor: '#DBEAFE' };
const endNumber: TextStyle = { color: '#1D4ED8', fontWeight: '600' };

/** From day to day they join into one. */
const bands: { [Mark in DayMark]?: ViewStyle } = {
  start: { left: '50%', right: 0 },
  between: { left: 0, right: 0 },
  end: { left: 0, right: '50%' },
};

/**
 * A single day has a disc and no band, a day between the ends a band and no disc.
 */
const discs: { [Mark in DayMark]?: ViewStyle } = {
  single: { backgroundColor: colors.deepBlue },
  start: endDisc,
  end: endDisc,
};

/**
 * Unlike the two tables above, this one must have an entry for every mark.
 */
const numbers: Record<DayMark, TextStyle> = {
  single: { color: colors.white },
  start: endNumber,
  between: { color: colors.deepBlue },
  end: endNumber,
};
