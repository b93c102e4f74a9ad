/*
 * Offers a year wheel and a month wheel over the calendar and hands the chosen pair back as one
 * month number. The wheels report each value they come to rest on into state, but confirming asks
 * them directly, since one may still be running. Nothing reaches the owner before that, and
 * closing the layer is the owner's work in both cases.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { PickerHeader } from './PickerSheet';
import { type MonthNumber, monthNumber, monthOfYear, yearOf } from './picker-dates';
import { TimeWheelColumn, type TimeWheelHandle } from './TimeWheelColumn';
import { twoDigits, wheelOptions } from './time-wheel';

interface MonthSwitcherProps {
  month: MonthNumber;
  /** Full names, from January on. */
  names: readonly string[];
  /**
   * Counted from the year of the given month, not from the present one.
   */
  yearsBefore: number;
  yearsAfter: number;
  onCancel: () => void;
  onConfirm: (month: MonthNumber) => void;
}

/** Lies over the calendar and jumps to any month of the years around the shown one. */
export function MonthSwitcher({
  month,
  names,
  yearsBefore,
  yearsAfter,
  onCancel,
  onConfirm,
}: MonthSwitcherProps) {
  const { t } = useAppTranslation();
  const [year, setYear] = useState(String(yearOf(month)));
  // The wheel finds its row by comparing strings, so February has to be "02"; a value that is no
  // option would leave the wheel on its first row.
  const [monthValue, setMonthValue] = useState(String(monthOfYear(month)).padStart(2, '0'));
  const yearWheel = useRef<TimeWheelHandle>(null);
  const monthWheel = useRef<TimeWheelHandle>(null);
  // For 2026 with 5 before and 5 after this makes 11 years, 2021 to 2031.
  const years = Array.from({ length: yearsBefore + yearsAfter + 1 }, (_, index) =>
    String(yearOf(month) - yearsBefore + index),
  );

  // A wheel that still runs out has not told its new value yet, so state may be behind; state
  // serves only when there is no wheel to ask.
  const confirm = () =>
    onConfirm(
      monthNumber(
        Number(yearWheel.current?.read() ?? year),
        Number(monthWheel.current?.read() ?? monthValue),
      ),
    );

  // The button that fills the layer comes first and so lies beneath the header and the wheels: a
  // tap beside them cancels.
  return (
    <View style={styles.layer}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t('t_text_common_cancel')}
        onPress={onCancel}
        style={StyleSheet.absoluteFill}
      />
      <PickerHeader
        title="t_multi_date_picker_switch_year_month"
        onCancel={onCancel}
        onConfirm={confirm}
      />
      <View style={styles.wheels}>
        <TimeWheelColumn
          ref={yearWheel}
          title="t_year"
          options={wheelOptions(years)}
          value={year}
          visible
          onChange={setYear}
        />
        <TimeWheelColumn
          ref={monthWheel}
          title="t_month"
          options={twoDigits(12, 1).map((value, index) => ({ value, label: names[index]! }))}
          value={monthValue}
          visible
          onChange={setMonthValue}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    paddingTop: 4,
    paddingHorizontal: 12,
    borderRadius: 12,
    backgroundColor: '#F8FAFC',
  },
  wheels: { marginVertical: 'auto', flexDirection: 'row' },
});
