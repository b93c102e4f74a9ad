/*
 * A box shows a time of day and opens a sheet of wheels when pressed. It holds nothing but whether
 * the sheet is open: the time comes in through `value` and a confirmed one goes out through
 * `onChange`, so the box shows a new time only once its parent passes it back.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { TimeWheelPickerSheet } from '@/components/pickers/TimeWheelPickerSheet';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';

interface TimeFieldProps {
  title: string;
  /** "HH:MM", or with seconds. */
  value: string;
  /** Whether the seconds can be chosen, too. */
  showSecond?: boolean;
  onChange: (time: string) => void;
}

/** A time of day, chosen from wheels. */
export function TimeField({ title, value, showSecond, onChange }: TimeFieldProps) {
  const [isOpen, setOpen] = useState(false);
  // Seconds are hidden only when they are zero: "07:30:00" shows as "07:30", while "07:30:15"
  // stays whole. The sheet still gets the full `value`. An empty one stays empty, and the box then
  // shows its title in the muted colour.
  const shown = value.replace(/^(\d\d:\d\d):00$/, '$1');
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${title} ${shown}`}
        onPress={() => setOpen(true)}
        style={({ pressed }) => [styles.box, pressed && styles.pressed]}
      >
        <ThemedText style={[styles.text, !shown && styles.none]}>{shown || title}</ThemedText>
        <Ionicons name="time-outline" size={18} color={designTokens.TEXT_COLOR_MUTED} />
      </Pressable>
      <TimeWheelPickerSheet
        visible={isOpen}
        title={title}
        value={value}
        showSecond={showSecond}
        onConfirm={onChange}
        onClose={() => setOpen(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  box: {
    flexGrow: 1,
    minHeight: 44,
    paddingHorizontal: 12,
    gap: 6,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: 8,
    borderColor: '#E5E7EB',
  },
  pressed: { backgroundColor: '#F9FAFB' },
  text: { flex: 1, fontVariant: ['tabular-nums'] },
  none: { color: designTokens.TEXT_COLOR_MUTED },
});
