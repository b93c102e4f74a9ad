/*
 * Builds the list of functions for the sheet from two hooks, one for finding the robot's place and
 * one for its emergency stop. Localization is in the list at all times and goes through a question
 * first; the entries for the stop come and go with the robot's state. Each entry closes the sheet
 * itself: localization before its question, the others when their command has ended.
 */
import { FunctionSheet, type SheetFunction } from '@/components/more-functions/FunctionSheet';
import { functionDrawings } from '@/components/more-functions/function-drawings';
import { useEmergencyStop } from '@/components/more-functions/use-emergency-stop';
import { useRobotLocalization } from '@/components/more-functions/use-robot-localization';
import { type Addressee, addressee, canBeTold } from '@/components/robot/command';
import { useHandOver } from '@/components/shell/use-hand-over';
import { useAppTranslation } from '@/locales';
import {
  dismissAppToastV2,
  showAppLoadingToastV2,
  showAppSuccessToastV2,
} from '@/stores/feedback/toasts';
import type { MoreSheetProps } from './mode';

/** What the robot on its own network can be told beside its task. */
export function RobotMoreSheet({ visible, onClose }: MoreSheetProps) {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  const { isLocalizing, startLocalization } = useRobotLocalization();
  const { isStopped, isPushed, canReset, busy, resetting, toggling, reset, togglePushing } =
    useEmergencyStop();

  // The loading toast is taken away by its own handle before the result is looked at, so it goes
  // on a refusal too. Without a beginning there is no success toast.
  async function localize(to: Addressee) {
    const toast = showAppLoadingToastV2('');
    const hasBegun = await startLocalization(to);
    dismissAppToastV2(toast);
    if (!hasBegun) return;
    showAppSuccessToastV2(t('t_position_initialization_succeeded'));
  }

  const askToLocalize = () =>
    handOver(async (ask) => {
      // The addressee is fixed before the question, so the answer applies to the robot that was
      // meant when it was asked. The sheet closes even if the robot can't be told, and then no
      // question follows. After a yes the command is handed back as a function, which leaves
      // running it to handOver.
      const to = addressee('locale');
      onClose();
      if (!canBeTold('locale', 'place')) return;
      const title = 't_after_location_init_sure_to_continue_use';
      if (await ask({ title })) return () => localize(to);
    });

  const functions: SheetFunction[] = [
    {
      key: 'localization',
      labelKey: 't_positioning_initialization',
      drawing: functionDrawings.locating,
      disabled: isLocalizing,
      onPress: askToLocalize,
    },
  ];
  // One entry for both directions: isPushed picks the label and the drawing, togglePushing does
  // the opposite of what holds now.
  if (isStopped) {
    functions.push({
      key: 'emergency_manual_push',
      labelKey: isPushed ? 't_robot_state_emergency_stop' : 't_loose_shaft',
      drawing: isPushed ? functionDrawings.lockWheels : functionDrawings.freeWheels,
      busy: toggling,
      disabled: busy,
      // Closes after a failure as well as after a success.
      onPress: () => togglePushing().finally(onClose),
    });
  }
  // A stop alone is not enough here; canReset must hold too. Both entries are disabled by the same
  // busy flag, while each shows its own progress.
  if (isStopped && canReset) {
    functions.push({
      key: 'emergency_stop_reset',
      labelKey: 't_emergency_stop_reset',
      drawing: functionDrawings.stopReset,
      busy: resetting,
      disabled: busy,
      onPress: () => reset().finally(onClose),
    });
  }
  return <FunctionSheet visible={visible} onClose={onClose} functions={functions} />;
}
