/*
 * Offers a list of options and a cancel button in a sheet that its parent opens through the ref
 * handle instead of a `visible` prop. A tap on an option hides the sheet at once and stores the
 * record; an effect then waits and hands that record to `onChoose`. Cancel only hides the sheet.
 */
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { type OptionsProps, optionLabel } from './options';
import { SheetRows } from './SheetRows';
import { SheetWindow } from './SheetWindow';

export interface OptionsDialogHandle {
  open(): void;
  close(): void;
}

interface OptionsDialogProps<Item extends object> extends OptionsProps<Item> {
  ref?: Ref<OptionsDialogHandle>;
  /** Receives the very record of `optionsList`, once the sheet has slid out. */
  onChoose?: (item: Item) => void;
}

/**
 * Has to last as long as the sheet needs to leave; with less, a callback that opens another window
 * would do so while this one still moves.
 */
const SLIDE_OUT_MS = 300;
const ROW_HEIGHT = 48;

export function OptionsDialog<Item extends object>({
  ref,
  onChoose,
  ...options
}: OptionsDialogProps<Item>) {
  const { t } = useAppTranslation();
  const insets = useSafeAreaInsets();
  const [visible, setVisible] = useState(false);
  // The object around the record is new with each tap. With the bare record, choosing the same one
  // twice would leave the state unchanged, and the effect wouldn't run again.
  const [chosen, setChosen] = useState<{ item: Item }>();
  // Calls the `onChoose` of the latest render when the timer fires. As a dependency of the effect,
  // a new callback would restart the wait or deliver a record again.
  const deliver = useEffectEvent((item: Item) => onChoose?.(item));
  const close = () => setVisible(false);

  // Has no dependency list, so the handle is made anew after each render. Its functions only set
  // state, so one that was kept from earlier works the same.
  useImperativeHandle(ref, () => ({ open: () => setVisible(true), close }));

  useEffect(() => {
    // Nothing has been tapped yet. Later `chosen` keeps its last record, but opening the sheet
    // again doesn't deliver it, as the effect depends on `chosen` alone.
    if (!chosen) return;
    const timer = setTimeout(() => deliver(chosen.item), SLIDE_OUT_MS);
    // Runs on unmount and before the effect of another choice: a dialog that is removed within the
    // 300 ms delivers nothing, and of two quick taps only the later record arrives.
    return () => clearTimeout(timer);
  }, [chosen]);

  // A missing list and an empty one both show the `t_no_data` row. Rows are keyed by the record's
  // own `key`, or by position if it has none.
  return (
    <SheetWindow visible={visible} onClose={close} overlayStyle={styles.mask}>
      <View
        style={[
          designTokens.COLUMN_VIEW_STYLE,
          styles.foot,
          { paddingBottom: Math.max(insets.bottom, 12) },
        ]}
      >
        <View style={[styles.card, styles.shrinking]}>
          <SheetRows count={options.optionsList?.length ?? 0} most={5.5} rowHeight={ROW_HEIGHT}>
            {!options.optionsList?.length && (
              <View style={styles.row}>
                <ThemedText style={[styles.label, styles.none]}>{t('t_no_data')}</ThemedText>
              </View>
            )}
            {options.optionsList?.map((item, index) => (
              <Pressable
                key={String(Reflect.get(item, 'key') ?? index)}
                accessibilityRole="button"
                onPress={() => {
                  // Both updates land in one render, so the wait starts when the sheet begins to
                  // hide.
                  close();
                  setChosen({ item });
                }}
                style={({ pressed }) => [
                  styles.row,
                  index > 0 && styles.divided,
                  pressed && styles.pressed,
                ]}
              >
                <ThemedText style={[styles.label, 'danger' in item && styles.danger]}>
                  {optionLabel(item, options, t)}
                </ThemedText>
              </Pressable>
            ))}
          </SheetRows>
        </View>
        <Pressable
          accessibilityRole="button"
          onPress={close}
          style={({ pressed }) => [styles.card, styles.row, pressed && styles.pressed]}
        >
          <ThemedText style={[styles.label, styles.cancel]}>{t('t_text_common_cancel')}</ThemedText>
        </Pressable>
      </View>
    </SheetWindow>
  );
}

const styles = StyleSheet.create({
  mask: { backgroundColor: 'rgba(0, 0, 0, 0.5)' },
  // Taps beside the cards reach the mask.
  foot: { flexShrink: 1, pointerEvents: 'box-none', paddingHorizontal: 16, gap: 8 },
  card: {
    minHeight: ROW_HEIGHT,
    borderRadius: 12,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
  shrinking: { flexShrink: 1 },
  row: {
    minHeight: ROW_HEIGHT,
    paddingHorizontal: 16,
    paddingVertical: 10,
    alignItems: 'center',
    justifyContent: 'center',
  },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: '#D1D5DB' },
  pressed: { backgroundColor: '#F3F4F6' },
  label: { textAlign: 'center' },
  none: { color: '#9CA3AF' },
  danger: { color: designTokens.TEXT_COLOR_DANGER },
  cancel: { fontWeight: '600', color: colors.blue },
});
