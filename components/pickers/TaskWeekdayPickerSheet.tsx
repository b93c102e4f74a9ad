/*
 * Lets the user choose days of the week, singly or by shortcut, and hands them over on
 * confirmation. The given value is first reduced to valid days and becomes the draft of this
 * opening; the grid, the two chips and the clear button change the draft alone. It is kept free of
 * duplicates and in order from Monday, so confirm can pass it on unchanged.
 */
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { PickerSheet } from './PickerSheet';
import { SummaryCard } from './SummaryCard';
import { useOpeningState } from './use-opening-state';
import { TASK_WEEKDAY_OPTIONS, validWeekdays, weekdayNames } from './weekdays';

interface TaskWeekdayPickerSheetProps {
  visible: boolean;
  /** A text or a translation key. */
  title: string;
  /** "1" Monday to "7" Sunday; anything else is dropped. */
  value: readonly string[];
  onConfirm: (days: string[]) => void;
  /** The owner then hides the sheet. */
  onClose: () => void;
}

/**
 * Becomes the draft as it stands when the chip is pressed, so it must be in order and must not be
 * changed in place.
 */
const WORKDAYS = ['1', '2', '3', '4', '5'];
const ALL_DAYS = TASK_WEEKDAY_OPTIONS.map(({ value }) => value);

export function TaskWeekdayPickerSheet({
  visible,
  title,
  value,
  onConfirm,
  onClose,
}: TaskWeekdayPickerSheetProps) {
  const { t } = useAppTranslation();
  const isLarge = useLargeLetters();
  // Joined to a string such as "3,7" below, it describes the value by content, so a fresh array
  // with the same days gives the same string.
  const given = validWeekdays(value);
  const [days, setDays] = useOpeningState(visible, () => given, given.join());
  // Adding goes through validWeekdays to put the day in its place: 1 and 7 with a new 3 become 1,
  // 3, 7. Taking a day away keeps the order by itself.
  const press = (day: string) =>
    setDays((held) =>
      held.includes(day) ? held.filter((other) => other !== day) : validWeekdays([...held, day]),
    );
  const confirm = () => {
    onConfirm(days);
    onClose();
  };

  // With no day chosen the joined names are an empty string, and the text for missing data takes
  // their place. The chips replace the draft instead of adding to it, so the workday chip also
  // drops a chosen Sunday.
  return (
    <PickerSheet visible={visible} title={title} onClose={onClose} onConfirm={confirm}>
      <SummaryCard
        icon="repeat-outline"
        title={t('t_weekday_execution_days')}
        onClear={() => setDays([])}
      >
        <ThemedText style={styles.chosen}>
          {weekdayNames(days, t).join('、') || t('t_common_missing_data_title')}
        </ThemedText>
        <View style={styles.quick}>
          <Chip label={t('t_legal_workday')} onPress={() => setDays(WORKDAYS)} />
          <Chip label={t('t_everyday')} onPress={() => setDays(ALL_DAYS)} />
        </View>
      </SummaryCard>
      <View style={styles.grid}>
        {TASK_WEEKDAY_OPTIONS.map((day) => {
          const isChosen = days.includes(day.value);
          return (
            <Pressable
              key={day.value}
              accessibilityRole="checkbox"
              accessibilityState={{ checked: isChosen }}
              onPress={() => press(day.value)}
              style={fading([styles.day, isLarge && styles.wideDay, isChosen && styles.chosenDay])}
            >
              <ThemedText
                numberOfLines={1}
                isFramed
                adjustsFontSizeToFit
                minimumFontScale={0.7}
                style={[styles.dayText, isChosen && styles.chosenDayText]}
              >
                {t(day.labelKey)}
              </ThemedText>
            </Pressable>
          );
        })}
      </View>
    </PickerSheet>
  );
}

/**
 * The chip is 36 high and hitSlop adds 4 above and below, which makes 44 to touch.
 */
const Chip = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <Pressable accessibilityRole="button" hitSlop={4} onPress={onPress} style={fading(styles.chip)}>
    <ThemedText style={styles.chipText}>{label}</ThemedText>
  </Pressable>
);

/**
 * Margins count on both sides: 3 * (31 + 2 * 1.16) = 99.96 percent, so three days fit in a row.
 * With large letters wideDay gives 2 * (47.6 + 2.32) = 99.84, two in a row. A slightly greater
 * width or margin would push the last day of each row to the next one.
 */
const styles = StyleSheet.create({
  chosen: { paddingHorizontal: 12, fontSize: 14, lineHeight: 20, color: '#4B5563' },
  quick: {
    paddingHorizontal: 12,
    paddingTop: 10,
    paddingBottom: 4,
    gap: 8,
    flexDirection: 'row',
    flexWrap: 'wrap',
  },
  chip: {
    minHeight: 36,
    paddingHorizontal: 12,
    justifyContent: 'center',
    borderRadius: 18,
    backgroundColor: '#DBEAFE',
  },
  chipText: { fontSize: 13, lineHeight: 18, color: '#1D4ED8' },
  grid: { marginTop: 4, marginHorizontal: -3, flexDirection: 'row', flexWrap: 'wrap' },
  day: {
    width: '31%',
    minHeight: 48,
    paddingHorizontal: 4,
    margin: '1.16%',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    borderWidth: 1,
    borderColor: colors.border,
    backgroundColor: colors.white,
  },
  wideDay: { width: '47.6%' },
  chosenDay: { borderColor: colors.deepBlue, backgroundColor: '#EFF6FF' },
  dayText: { fontSize: 14, lineHeight: 20, color: '#374151' },
  chosenDayText: { color: '#1D4ED8' },
});
