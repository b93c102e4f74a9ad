/*
 * Shows a robot's functions as a grid of drawings with labels in a sheet from the bottom. The
 * caller supplies the list and owns the visibility; a press only calls the function's own handler,
 * so the sheet stays open unless that handler closes it. Each item measures the window against the
 * letter size to choose its width and label size.
 */
import type { ComponentType } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions } from 'react-native';
import type { SvgProps } from 'react-native-svg';
import { useFramedScale } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { BusyContent } from '@/components/widgets/BusyContent';
import { Pressable } from '@/components/widgets/Pressable';
import { type TextKey, useAppTranslation } from '@/locales';

/**
 * `key` identifies the item in the grid and is not passed on to it. `disabled` follows `busy` when
 * left out.
 */
export interface SheetFunction {
  key: string;
  labelKey: TextKey;
  drawing: ComponentType<SvgProps>;
  disabled?: boolean;
  /** Its request runs. */
  busy?: boolean;
  /** Closes the sheet itself, when it should close. */
  onPress: () => void;
}

/** Windows with less room for normal letters break the longest words of some languages, in px. */
const ROOMY = 360;
/** And for those the words of three names beside each other. */
const ROOM_FOR_THREE = 295;

interface FunctionSheetProps {
  visible: boolean;
  onClose: () => void;
  functions: readonly SheetFunction[];
}

/** What can be done with a robot, two or three functions in a row. */
export const FunctionSheet = ({ visible, onClose, functions }: FunctionSheetProps) => (
  <BottomSheetModal
    visible={visible}
    onClose={onClose}
    overlayStyle={styles.mask}
    containerStyle={styles.card}
  >
    <ScrollView contentContainerStyle={styles.grid}>
      {functions.map(({ key, ...item }) => (
        <FunctionItem key={key} {...item} />
      ))}
    </ScrollView>
  </BottomSheetModal>
);

/**
 * The default for `disabled` reads `busy`, so it must stand after it. An explicit `disabled:
 * false` wins, and leaves the item open to presses even while its request runs.
 */
function FunctionItem({
  labelKey,
  drawing: Drawing,
  busy = false,
  disabled = busy,
  onPress,
}: Omit<SheetFunction, 'key'>) {
  const { t } = useAppTranslation();
  // The width as it would be with normal letters. A window of 390 at scale 1.2 leaves 325: small
  // labels, still three in a row. At 1.4 it leaves about 279, below both limits: small labels, two
  // in a row.
  const room = useWindowDimensions().width / useFramedScale();
  return (
    <Pressable
      accessibilityRole="button"
      aria-busy={busy}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.item,
        room < ROOM_FOR_THREE && styles.half,
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      <BusyContent busy={busy}>
        <Drawing width={53} height={52} />
      </BusyContent>
      <ThemedText isFramed style={[styles.label, room < ROOMY && styles.small]}>
        {t(labelKey)}
      </ThemedText>
    </Pressable>
  );
}

/**
 * Three widths of 33.33% add up to just under 100%, so the third item doesn't wrap. `half` comes
 * after `item` in the style list and so replaces its width.
 */
const styles = StyleSheet.create({
  mask: { backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  card: { paddingHorizontal: 4, paddingTop: 16, paddingBottom: 0 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', paddingBottom: 16 },
  item: {
    width: '33.33%',
    paddingHorizontal: 2,
    paddingVertical: 12,
    alignItems: 'center',
    gap: 8,
  },
  half: { width: '50%' },
  pressed: { opacity: 0.85 },
  disabled: { opacity: 0.5 },
  label: { fontSize: 15, lineHeight: 20, textAlign: 'center' },
  small: { fontSize: 13, lineHeight: 18 },
});
