/*
 * Lets the user choose days in a calendar and hands them over on confirmation. One state object
 * holds the draft dates, the shown month and whether the month switcher is open; arrows, swipes,
 * chips and switcher all change its month, while a pressed day changes its dates. The two are
 * independent, so leafing through months never touches the choice. The draft reaches the owner
 * through confirm alone.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useCallback, useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { type CalendarNames, calendarNames } from './calendar-names';
import { MonthGrid, WEEK_HEIGHT } from './MonthGrid';
import { MonthPager } from './MonthPager';
import { MonthSwitcher } from './MonthSwitcher';
import { PickerSheet } from './PickerSheet';
import {
  countByMonth,
  datesForMode,
  type MonthNumber,
  monthOfDate,
  type PickerDate,
  pressDay,
  type SelectionMode,
  validDates,
} from './picker-dates';
import { SummaryCard } from './SummaryCard';
import { useOpeningState } from './use-opening-state';

interface MultiDateCalendarPickerSheetProps {
  visible: boolean;
  /** A text or a translation key. */
  title: string;
  value: readonly PickerDate[];
  /** How many years the year wheel offers before and after the shown one. */
  yearRangeBefore?: number;
  /**
   * Both ranges are counted anew from the month shown when the switcher opens, so repeated jumps
   * can lead further than the range.
   */
  yearRangeAfter?: number;
  /**
   * Also ends the translation key of the summary title, so a new mode needs a text of its own.
   */
  selectionMode?: SelectionMode;
  onConfirm: (dates: PickerDate[]) => void;
  /** The owner then hides the sheet. */
  onClose: () => void;
}

/** It begins with its first opening: the names in a calendar are slow to make. */
export function MultiDateCalendarPickerSheet(props: MultiDateCalendarPickerSheetProps) {
  // Goes from false to true and never back, so a closed sheet stays mounted and later openings
  // find the names ready. Setting state during the render makes React render again at once, before
  // anything is shown.
  const [wasOpened, setOpened] = useState(props.visible);
  if (props.visible && !wasOpened) setOpened(true);
  return wasOpened && <CalendarSheet {...props} />;
}

function CalendarSheet({
  visible,
  title,
  value,
  yearRangeBefore = 5,
  yearRangeAfter = 5,
  selectionMode = 'multiple',
  onConfirm,
  onClose,
}: MultiDateCalendarPickerSheetProps) {
  const { t, currentLanguage } = useAppTranslation();
  const names = useMemo(() => calendarNames(currentLanguage), [currentLanguage]);
  // The last argument describes the given value by its content: an owner that passes a fresh array
  // with the same dates on each render still yields the same string, such as "multiple
  // 2026-02-05".
  const [{ dates, month, switching }, setState] = useOpeningState(
    visible,
    () => {
      // With nothing chosen opened[0] is undefined, so monthOfDate has to cope with that to find a
      // first month.
      const opened = datesForMode(value, selectionMode);
      return { dates: opened, month: monthOfDate(opened[0]), switching: false };
    },
    `${selectionMode} ${validDates(value)}`,
  );
  const show = useCallback(
    (shown: MonthNumber) => setState((held) => ({ ...held, month: shown })),
    [setState],
  );
  // Kept stable because MonthGrid is memoized: leafing on then spares a month whose other props
  // are unchanged. Working from the held state, it needs no dates among its dependencies, and
  // quick presses build on one another.
  const press = useCallback(
    (day: PickerDate) =>
      setState((held) => ({ ...held, dates: pressDay(held.dates, day, selectionMode) })),
    [setState, selectionMode],
  );
  const switchMonth = (open: boolean) => setState((held) => ({ ...held, switching: open }));

  // Brings the dates into the form of the mode once more before they leave. The sheet does not
  // hide itself; onClose asks the owner to do it.
  const confirm = () => {
    onConfirm(datesForMode(dates, selectionMode));
    onClose();
  };

  // The arrows add or subtract 1 without regard to the year, so month numbers must run on from
  // December to January. The pager gets 6 * 44 = 264 points, room for six weeks, and keeps that
  // height for shorter months, so nothing jumps while leafing. The switcher lies in the same View
  // as the month head, the weekdays and the pager, so its layer covers these and leaves the
  // summary free.
  return (
    <PickerSheet visible={visible} title={title} onClose={onClose} onConfirm={confirm}>
      <SummaryCard
        icon="calendar-outline"
        title={t(`t_multi_date_picker_selected_${selectionMode}`)}
        onClear={() => setState((held) => ({ ...held, dates: [] }))}
      >
        <MonthChips dates={dates} names={names} onPress={show} />
      </SummaryCard>

      <View>
        <View style={styles.monthHead}>
          <Arrow
            icon="chevron-back"
            label={names.title(month - 1)}
            onPress={() => show(month - 1)}
          />
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={names.title(month)}
            onPress={() => switchMonth(true)}
            style={fading(styles.calendarHeaderSwitcher)}
          >
            <ThemedText isFramed style={styles.monthTitle}>
              {names.title(month)}
            </ThemedText>
            <Ionicons name="chevron-down" size={16} color={colors.deepBlue} />
          </Pressable>
          <Arrow
            icon="chevron-forward"
            label={names.title(month + 1)}
            onPress={() => show(month + 1)}
          />
        </View>
        <View style={styles.weekdays}>
          {names.weekdays.map((name) => (
            <ThemedText key={name} numberOfLines={1} isFramed style={styles.weekday}>
              {name}
            </ThemedText>
          ))}
        </View>
        <MonthPager
          month={month}
          onMonth={show}
          height={6 * WEEK_HEIGHT}
          renderMonth={(each) => (
            <MonthGrid
              month={each}
              dates={dates}
              mode={selectionMode}
              names={names}
              onPressDay={press}
              isShown={each === month}
            />
          )}
        />
        {switching && (
          <MonthSwitcher
            // Another month brings other years.
            key={month}
            month={month}
            names={names.months}
            yearsBefore={yearRangeBefore}
            yearsAfter={yearRangeAfter}
            onCancel={() => switchMonth(false)}
            onConfirm={(chosen) =>
              setState((held) => ({ ...held, month: chosen, switching: false }))
            }
          />
        )}
      </View>
    </PickerSheet>
  );
}

interface MonthChipsProps {
  dates: readonly PickerDate[];
  names: CalendarNames;
  onPress: (month: MonthNumber) => void;
}

function MonthChips({ dates, names, onPress }: MonthChipsProps) {
  const { t } = useAppTranslation();
  // The empty row shares the chips' container style with its minimum height of 36, so the calendar
  // below hardly moves when the first day is chosen.
  if (dates.length === 0) {
    return (
      <View style={styles.chips}>
        <ThemedText style={styles.none}>{t('t_multi_date_picker_no_date_selected')}</ThemedText>
      </View>
    );
  }
  // One chip for a month, for example "February 2026 (3)"; a press shows that month and leaves the
  // dates alone. With 4 points of hitSlop on each side a chip of 36 reaches 44, and across the gap
  // of 8 two neighbours meet without overlapping.
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.chips}
    >
      {countByMonth(dates).map(({ month, count }) => (
        <Pressable
          key={month}
          accessibilityRole="button"
          hitSlop={4}
          onPress={() => onPress(month)}
          style={fading(styles.monthChip)}
        >
          <ThemedText style={styles.chipText}>{`${names.title(month)} (${count})`}</ThemedText>
        </Pressable>
      ))}
    </ScrollView>
  );
}

interface ArrowProps {
  icon: 'chevron-back' | 'chevron-forward';
  /**
   * Names the month the arrow leads to, so it changes after each press.
   */
  label: string;
  onPress: () => void;
}

const Arrow = ({ icon, label, onPress }: ArrowProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    // Its name tells the month, and several presses lead several months on.
    meaning={icon}
    onPress={onPress}
    style={fading(styles.arrow)}
  >
    <Ionicons name={icon} size={18} color={colors.deepBlue} />
  </Pressable>
);

/**
 * Each weekday takes an equal share of the row, as the day cells of MonthGrid do, and this keeps
 * the names above their columns.
 */
const styles = StyleSheet.create({
  chips: {
    minHeight: 36,
    paddingHorizontal: 12,
    gap: 8,
    flexDirection: 'row',
    alignItems: 'center',
  },
  none: { fontSize: 14, lineHeight: 20, color: colors.grey },
  monthChip: {
    minHeight: 36,
    paddingHorizontal: 12,
    justifyContent: 'center',
    borderRadius: 18,
    backgroundColor: '#DBEAFE',
  },
  chipText: { fontSize: 13, lineHeight: 18, color: '#1D4ED8' },
  monthHead: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  arrow: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  calendarHeaderSwitcher: {
    minHeight: 44,
    paddingHorizontal: 16,
    gap: 6,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 22,
    backgroundColor: '#F3F7FF',
  },
  monthTitle: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: colors.ink },
  weekdays: { paddingVertical: 6, flexDirection: 'row' },
  weekday: { flex: 1, fontSize: 13, lineHeight: 18, color: colors.grey, textAlign: 'center' },
});
