/*
 * Lets the user pick a time on two or three wheels and hands it over as text. The picked parts
 * live in state that is made from `value` at each opening; a wheel that settles writes its part
 * there, and the preview shows it. Confirming asks the wheels themselves through their handles,
 * because the state lags behind a wheel that still moves.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { PickerSheet } from './PickerSheet';
import { TimeWheelColumn, type TimeWheelHandle } from './TimeWheelColumn';
import {
  type PickerTime,
  pickerTimeText,
  readPickerTime,
  type TimeParts,
  twoDigits,
  wheelOptions,
} from './time-wheel';
import { useOpeningState } from './use-opening-state';

interface TimeWheelPickerSheetProps {
  visible: boolean;
  /** A text or a translation key. */
  title: string;
  /** Any text that is no time opens at 08:00. */
  value: PickerTime;
  showSecond?: boolean;
  /** Stands for the second that `value` lacks. */
  defaultSecond?: string;
  onConfirm: (time: PickerTime) => void;
  /** The owner then hides the sheet. */
  onClose: () => void;
}

/**
 * Made once and shared by minutes and seconds, so the wheels get the same array at each render.
 */
const sixty = wheelOptions(twoDigits(60));

/**
 * The order matters: it is the order on the screen, and the second has to be last because it is
 * cut off when `showSecond` is false.
 */
const wheels = [
  { part: 'hour', title: 't_time_picker_hour', options: wheelOptions(twoDigits(24)) },
  { part: 'minute', title: 't_time_picker_minute', options: sixty },
  { part: 'second', title: 't_time_picker_second', options: sixty },
] as const;

export function TimeWheelPickerSheet({
  visible,
  title,
  value,
  showSecond = false,
  defaultSecond = '00',
  onConfirm,
  onClose,
}: TimeWheelPickerSheetProps) {
  // The third argument makes the parts anew when `value` or `defaultSecond` changes while the
  // sheet is open; what was turned until then is dropped.
  const [time, setTime] = useOpeningState(
    visible,
    () => readPickerTime(value, defaultSecond),
    `${value} ${defaultSecond}`,
  );
  // Kept in a ref, as a handle that comes or goes needs no new render.
  const handles = useRef<{ [Part in keyof TimeParts]?: TimeWheelHandle | null }>({}).current;

  const confirm = () => {
    // A wheel that still runs out has not told its value yet.
    const { hour, minute, second } = handles;
    // With the state at 13:00:00 and the minute wheel passing row 45, this gives 13:45:00. The
    // state steps in for a part whose wheel is not mounted, such as the second when it is hidden.
    const shown = {
      hour: hour?.read() ?? time.hour,
      minute: minute?.read() ?? time.minute,
      second: second?.read() ?? time.second,
    };
    onConfirm(pickerTimeText(shown, showSecond));
    onClose();
  };

  return (
    <PickerSheet visible={visible} title={title} onClose={onClose} onConfirm={confirm}>
      <View style={styles.preview}>
        <Ionicons name="time-outline" size={20} color={colors.deepBlue} />
        <ThemedText style={styles.time}>{pickerTimeText(time, showSecond)}</ThemedText>
      </View>
      <View style={styles.wheels}>
        {wheels.slice(0, showSecond ? 3 : 2).map((wheel) => (
          <TimeWheelColumn
            key={wheel.part}
            ref={(handle) => {
              // React passes null when the column unmounts, which sends `confirm` back to the
              // state for that part.
              handles[wheel.part] = handle;
            }}
            title={wheel.title}
            options={wheel.options}
            value={time[wheel.part]}
            visible={visible}
            onChange={(part) => setTime((held) => ({ ...held, [wheel.part]: part }))}
          />
        ))}
      </View>
    </PickerSheet>
  );
}

const styles = StyleSheet.create({
  preview: {
    marginVertical: 12,
    paddingVertical: 10,
    gap: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: '#F3F7FF',
  },
  time: {
    fontSize: 22,
    lineHeight: 28,
    fontWeight: '600',
    color: colors.ink,
    fontVariant: ['tabular-nums'],
  },
  wheels: { flexDirection: 'row' },
});
