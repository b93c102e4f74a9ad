import { ScrollView, StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { useOpeningState } from '@/components/pickers/use-opening-state';
import { WAITING_SECONDS } from '@/components/robot-settings/options';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { ChoiceRow } from '@/components/widgets/ListRow';
import { SheetTitle } from '@/components/widgets/SheetHead';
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

/** How long a robot waits with a full or an empty tank; a choice counts once it is saved. */
export function WaitingTimeDialog({ visible, value, onSave, onClose }: WaitingTimeDialogProps) {
  const { t } = useAppTranslation();
  const [chosen, choose] = useOpeningState(visible, () => Number(value), `${value}`);
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      header={<SheetTitle title={t('t_water_volume_alarm_return_time')} />}
      footer={
        <View style={styles.buttons}>
          <View style={styles.button}>
            <FormButton quiet title={t('t_text_common_cancel')} onPress={async () => onClose()} />
          </View>
          <View style={styles.button}>
            <FormButton title={t('t_save')} onPress={async () => chosen && onSave(chosen)} />
          </View>
        </View>
      }
    >
      <ScrollView style={styles.list}>
        {WAITING_SECONDS.map((seconds) => (
          <ChoiceRow
            key={seconds}
            label={wordsFor('exceptionWaitSeconds', seconds)}
            chosen={seconds === chosen}
            onChoose={() => choose(seconds)}
            style={styles.choice}
          />
        ))}
      </ScrollView>
    </BottomSheetModal>
  );
}

const styles = StyleSheet.create({
  list: { maxHeight: 300 },
  choice: { minHeight: 48 },
  buttons: { flexDirection: 'row', gap: 12, paddingTop: 12 },
  button: { flex: 1 },
});
