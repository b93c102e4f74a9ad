import { type Ref, useEffect, useImperativeHandle, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { usePressRule } from '@/components/widgets/use-press-rule';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { SnappingScroll, type SnappingScrollHandle } from '@/platform/snapping-scroll';
import { ROW_HEIGHT, rowAt, type WheelOption } from './time-wheel';

interface TimeWheelColumnProps {
  ref?: Ref<TimeWheelHandle>;
  /** A text or a translation key. */
  title: string;
  options: readonly WheelOption[];
  value: string;
  /** Whether the wheel is on screen. */
  visible: boolean;
  /** Told once of each value that the user chooses. */
  onChange: (value: string) => void;
}

export interface TimeWheelHandle {
  /** The value in the middle row at this moment, also while the wheel still runs out. */
  read(): string;
}

export function TimeWheelColumn({
  ref,
  title,
  options,
  value,
  visible,
  onChange,
}: TimeWheelColumnProps) {
  const { t } = useAppTranslation();
  const list = useRef<SnappingScrollHandle>(null);
  // A value that is no option leaves the wheel on the first one, and stays until the wheel is turned.
  const index = Math.max(
    0,
    options.findIndex((option) => option.value === value),
  );
  /** Where it was brought or came to rest, and how far it is scrolled while the user turns it. */
  const wheel = useRef({ placed: false, row: index, turned: null as number | null }).current;

  useEffect(() => {
    if (!visible) {
      wheel.placed = false;
      return;
    }
    const appears = !wheel.placed;
    if (!appears && index === wheel.row) return;
    wheel.row = index;
    wheel.turned = null;
    const frame = requestAnimationFrame(() => {
      wheel.placed = true;
      list.current?.scrollTo(index * ROW_HEIGHT, !appears);
    });
    return () => cancelAnimationFrame(frame);
  }, [index, visible, wheel]);

  useImperativeHandle(ref, () => ({
    read() {
      const row = wheel.turned === null ? wheel.row : rowAt(wheel.turned, options.length);
      return row === index ? value : options[row]!.value;
    },
  }));

  const rest = (offset: number) => {
    const row = rowAt(offset, options.length);
    wheel.turned = null;
    if (row === wheel.row) return;
    wheel.row = row;
    onChange(options[row]!.value);
  };

  const choose = (row: number) => {
    wheel.row = row;
    wheel.turned = null;
    onChange(options[row]!.value);
    list.current?.scrollTo(row * ROW_HEIGHT, true);
  };

  // All its rows are one: whoever taps below the middle again and again turns it on step by step.
  const { heard, isMeant } = usePressRule();

  const name = resolveI18nText(title, t);
  return (
    <View style={styles.column}>
      <ThemedText isFramed style={styles.title}>
        {name}
      </ThemedText>
      <View {...heard} style={styles.frame}>
        <SnappingScroll
          ref={list}
          rowHeight={ROW_HEIGHT}
          inset={2 * ROW_HEIGHT}
          onGrab={() => {
            wheel.turned ??= wheel.row * ROW_HEIGHT;
          }}
          onMove={(offset) => {
            if (wheel.turned !== null) wheel.turned = offset;
          }}
          onRest={rest}
        >
          {options.map((option, row) => {
            const chosen = option.value === value;
            return (
              <Pressable
                key={option.value}
                accessibilityRole="button"
                accessibilityLabel={`${name} ${option.label}`}
                accessibilityState={{ selected: chosen }}
                always
                onPress={() => isMeant() && choose(row)}
                style={styles.row}
              >
                <ThemedText
                  numberOfLines={1}
                  isFramed
                  style={[styles.label, chosen && styles.chosen]}
                >
                  {option.label}
                </ThemedText>
              </Pressable>
            );
          })}
        </SnappingScroll>
        <View style={styles.selectionMask} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { flex: 1 },
  title: { marginBottom: 4, fontSize: 13, lineHeight: 18, color: colors.grey, textAlign: 'center' },
  frame: { height: 5 * ROW_HEIGHT },
  row: { height: ROW_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  label: { fontSize: 17, color: '#9CA3AF', fontVariant: ['tabular-nums'] },
  chosen: { color: colors.ink, fontWeight: '600' },
  selectionMask: {
    position: 'absolute',
    top: 2 * ROW_HEIGHT,
    left: 8,
    right: 8,
    height: ROW_HEIGHT,
    borderWidth: 1,
    borderRadius: 12,
    borderColor: '#BFDBFE',
    pointerEvents: 'none',
  },
});
