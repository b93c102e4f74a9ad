/*
 * Offers distances in a bottom sheet, as full rows or as tiles. A press hands the number straight
 * to the caller, with no confirm button in between; the footer only cancels. The sheet keeps no
 * state, so both the marked distance and the closing are up to the caller.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { Pressable } from '@/components/widgets/Pressable';
import { SheetTitle } from '@/components/widgets/SheetHead';
import { useAppTranslation } from '@/locales';

interface DistanceDialogProps {
  visible: boolean;
  title: string;
  /** In metres. */
  choices: readonly number[];
  /**
   * Compared strictly with the choices, so the number 2 marks the choice 2, whereas the text '2'
   * marks none.
   */
  value: unknown;
  /** Four side by side; else each has a row. */
  asTiles?: boolean;
  /**
   * Gets the number from the choices and not the drawn label. It does not close the sheet, so the
   * caller has to do that too.
   */
  onPick: (metres: number) => void;
  onClose: () => void;
}

/** A press on a distance confirms it. */
export function DistanceDialog({
  visible,
  title,
  choices,
  value,
  asTiles = false,
  onPick,
  onClose,
}: DistanceDialogProps) {
  const { t } = useAppTranslation();
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      overlayStyle={styles.mask}
      header={<SheetTitle title={title} />}
      footer={
        <FormButton
          quiet
          always
          title={t('t_text_common_cancel')}
          onPress={async () => onClose()}
        />
      }
    >
      <ScrollView contentContainerStyle={[styles.choices, asTiles && styles.tiles]}>
        {choices.map((metres) => {
          // At most one choice is marked as long as the distances differ. They also serve as keys,
          // so the list must not hold duplicates.
          const chosen = metres === value;
          return (
            <View key={metres} style={asTiles && styles.place}>
              <Pressable
                accessibilityRole="radio"
                aria-checked={chosen}
                aria-selected={chosen}
                onPress={() => onPick(metres)}
                style={({ pressed }) => [
                  styles.choice,
                  asTiles && styles.tile,
                  chosen && styles.chosen,
                  pressed && designTokens.PRESSED_FEEDBACK_STYLE,
                ]}
              >
                <ThemedText isFramed={asTiles} style={chosen && styles.chosenText}>
                  {`${metres}m`}
                </ThemedText>
              </Pressable>
            </View>
          );
        })}
      </ScrollView>
    </BottomSheetModal>
  );
}

/**
 * Four places of 25% fill a row exactly, so the gap has to be 0 for tiles: any gap would push the
 * fourth to the next line. The padding of 5 around each place leaves 10 between neighbours
 * instead, and the margin of -5 takes back the 5 at the outer edges.
 */
const styles = StyleSheet.create({
  mask: { backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  choices: { gap: 10, paddingTop: 4, paddingBottom: 16 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 0, marginHorizontal: -5 },
  place: { width: '25%', padding: 5 },
  choice: {
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 10,
    borderColor: colors.border,
    backgroundColor: colors.white,
  },
  tile: { aspectRatio: 1 },
  chosen: { borderColor: colors.tint },
  chosenText: { fontWeight: '700', color: colors.tint },
});
