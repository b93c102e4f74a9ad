/*
 * Puts the task mode panel in a bottom sheet and keeps no state of its own. The selection comes in
 * as `gear` and is turned into the panel's id, and presses go back to the owner through
 * `onChoose`, which has to hand in a new `gear` before the panel shows the change. The footer
 * button alone leads to `onConfirm`.
 */
import { StyleSheet } from 'react-native';
import { CleanModelPanel } from '@/components/clean-mode/CleanModelPanel';
import { createGearModeId } from '@/components/clean-mode/gears';
import { FormButton } from '@/components/form/FormButton';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import type { TaskModeOption } from '@/config/robot-features';
import { useAppTranslation } from '@/locales';
import type { TaskGear } from './use-task-gear';

interface TaskDialogProps {
  visible: boolean;
  options: TaskModeOption[];
  gear: TaskGear;
  /**
   * `level` is missing after a press on a mode and given after a press on a gear. In the first
   * case the owner has to settle on a level that the mode offers.
   */
  onChoose: (mode: number, level?: number) => void;
  onClose: () => void;
  onConfirm: () => Promise<unknown>;
}

/** Asks in which task mode, and how thoroughly, a plan is to be cleaned. */
export function TaskDialog({
  visible,
  options,
  gear,
  onChoose,
  onClose,
  onConfirm,
}: TaskDialogProps) {
  const { t } = useAppTranslation();
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      contentStyle={styles.content}
      footer={<FormButton title={t('t_text_common_confirm')} onPress={onConfirm} />}
    >
      <CleanModelPanel
        modeOptions={options}
        currentGearModeId={createGearModeId(gear.mode, gear.level)}
        onSelectMode={({ value }) => onChoose(value)}
        onSelectGear={({ value }, level) => onChoose(value, level.value)}
        translateLabel={t}
      />
    </BottomSheetModal>
  );
}

const styles = StyleSheet.create({ content: { paddingBottom: 18 } });
