import { ScrollView, StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { useOpeningState } from '@/components/pickers/use-opening-state';
import { WAITING_SECONDS } from '@/components/robot-settings/options';
import { LARGEST_FRAMED_TEXT } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { ChoiceRow } from '@/components/widgets/ListRow';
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
  const [chosen, choose] = useOpeningState(visible, `${value}`, () => Number(value));
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      header={
        <ThemedText
          maxFontSizeMultiplier={LARGEST_FRAMED_TEXT}
          accessibilityRole="header"
          style={styles.title}
        >
          {t('t_water_volume_alarm_return_time')}
        </ThemedText>
      }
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
  title: { ...designTokens.SHEET_TITLE_STYLE, marginTop: 10 },
  list: { maxHeight: 300 },
  choice: { minHeight: 48 },
  buttons: { flexDirection: 'row', gap: 12, paddingTop: 12 },
  button: { flex: 1 },
});
