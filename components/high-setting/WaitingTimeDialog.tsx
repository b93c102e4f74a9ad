/*
 * Offers the waiting times as a list in a bottom sheet and hands the chosen seconds to the caller.
 * The value from outside is turned into a number for the choice at opening, a tap on a row changes
 * only that choice, and Save passes it to onSave. Neither button changes visible by itself: Cancel
 * calls onClose, while after a save the closing is left to the caller.
 */
import { StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { useOpeningState } from '@/components/pickers/use-opening-state';
import { WAITING_SECONDS } from '@/components/robot-settings/options';
import { useLargeLetters } from '@/components/theme/letters';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { ChoiceRow } from '@/components/widgets/ListRow';
import { SheetTitle } from '@/components/widgets/SheetHead';
import { SheetRows } from '@/components/widgets/SheetRows';
import { useAppTranslation } from '@/locales';
import { wordsFor } from './hub-rows';

interface WaitingTimeDialogProps {
  visible: boolean;
  /** In seconds. */
  value: unknown;
  /** The button is busy until this has ended. */
  onSave: (seconds: number) => Promise<unknown>;
  onClose: () => void;
}

/**
 * The list reckons with this height and each row takes it as its minimum; they have to agree for
 * 6.5 rows to fit as meant.
 */
const ROW_HEIGHT = 48;

/** How long a robot waits with a full or an empty tank; a choice counts once it is saved. */
export function WaitingTimeDialog({ visible, value, onSave, onClose }: WaitingTimeDialogProps) {
  const { t } = useAppTranslation();
  const isLarge = useLargeLetters();
  // Number makes '90' and 90 the same choice, which the rows compare by ===. From null comes 0 and
  // from undefined NaN; both are falsy, so Save sends nothing until a row is chosen.
  const [chosen, choose] = useOpeningState(visible, () => Number(value), `${value}`);
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      header={<SheetTitle title={t('t_water_volume_alarm_return_time')} />}
      footer={
        <View style={styles.buttons}>
          <View style={[styles.button, isLarge && styles.wholeRow]}>
            <FormButton
              quiet
              always
              title={t('t_text_common_cancel')}
              onPress={async () => onClose()}
            />
          </View>
          <View style={[styles.button, isLarge && styles.wholeRow]}>
            <FormButton title={t('t_save')} onPress={async () => chosen && onSave(chosen)} />
          </View>
        </View>
      }
    >
      <SheetRows count={WAITING_SECONDS.length} most={6.5} rowHeight={ROW_HEIGHT}>
        {WAITING_SECONDS.map((seconds) => (
          <ChoiceRow
            key={seconds}
            label={wordsFor('exceptionWaitSeconds', seconds)}
            chosen={seconds === chosen}
            onChoose={() => choose(seconds)}
            style={styles.choice}
          />
        ))}
      </SheetRows>
    </BottomSheetModal>
  );
}

const styles = StyleSheet.create({
  choice: { minHeight: ROW_HEIGHT },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, paddingTop: 12 },
  button: { flex: 1 },
  wholeRow: { flexBasis: '100%' },
});
