/*
 * A button opens a sheet of gears, and a press there goes straight to the robot. Which gear is
 * marked comes from two sources: the one this app has in hand, kept in a store per scope, and the
 * one the robot reports. A press is compared with that mark to decide between start and stop, runs
 * as a single flight, and has its outcome told. Unmounting and the end of the page both let the
 * gear go.
 */
import { useEffect, useLayoutEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { CleanModelPanel } from '@/components/clean-mode/CleanModelPanel';
import { createGearModeId, type GearModeId } from '@/components/clean-mode/gears';
import { addressee, switchGear } from '@/components/robot/command';
import { letGo, stay, useInHand } from '@/components/robot/in-hand';
import { useIsOverdue, useRobotNow } from '@/components/robot/known';
import { awaitSwitch, tellOutcome } from '@/components/robot/outcome';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { ToolButton } from '@/components/widgets/ToolButton';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { onPageEnd } from '@/platform/page-end';
import { keepStopFree } from '@/stores/feedback/toasts';
import type { RealtimeMode } from './mode';

/** Up to its tabs, in px with normal letters. */
const SHEET_HEIGHT = 190;

/**
 * Changes at once what the robot cleans with. A press on the gear at work stops it, and so does leaving,
 * unless a task runs.
 */
export function CleanModeTool({ mode }: { mode: RealtimeMode }) {
  const { t } = useAppTranslation();
  const { scope } = mode;
  const [isOpen, setOpen] = useState(false);
  const { modeOptions, reported } = mode.useCleanDevice();
  const [pressed, setPressed] = useState<GearModeId>();
  const [press, busy] = useSingleFlight(async (taskMode: number, level: number) => {
    const id = createGearModeId(taskMode, level);
    setPressed(id);
    // The mark is computed further down but read only on a press, when it is set. Pressing the
    // marked gear gives false, a stop; another one gives true.
    const isOn = id !== atWork;
    const gear = { mode: taskMode, level };
    const answer = switchGear(addressee(scope), gear, isOn);
    await awaitSwitch(tellOutcome(answer, (data) => data !== false));
  });

  const robotId = useRobotNow(scope, ({ id }) => id);
  const own = useInHand((now) => now[scope].gear);
  // While a request runs, a gear merely asked for shows as busy, not as at work. If the wait ends
  // without an answer it does count, so the next press can stop it.
  const isAtWork =
    own?.to.id === robotId && own.phase !== 'over' && !(busy && own.phase === 'asked');
  const gear = isAtWork ? own.gear : undefined;
  const chosen = gear ? createGearModeId(gear.mode, gear.level) : '';
  const isLive = useRobotNow(scope, ({ sure }) => sure === 'live');
  const isOverdue = useIsOverdue(scope, own?.at);
  // The report wins whenever the app has no gear of its own. Otherwise it must be live and not
  // overdue, or an old report would hide what was just switched.
  const tells = reported !== undefined && (!chosen || (isLive && !isOverdue));
  const atWork = tells ? reported : chosen;

  useEffect(() => stay(addressee(scope), 'gear'), [scope]);
  // Before the robot's home, which may close with it, forgets the robot.
  useLayoutEffect(() => () => letGo(scope), [scope]);
  useEffect(() => onPageEnd(() => letGo(scope)), [scope]);
  // Holds only while the sheet is open; closing it runs the returned cleanup.
  useEffect(() => (isOpen ? keepStopFree(SHEET_HEIGHT) : undefined), [isOpen]);

  return (
    <>
      <ToolButton
        icon="options-outline"
        label={t('t_cleaning_mode')}
        isOn={isOpen}
        onPress={() => setOpen(true)}
      />
      <BottomSheetModal
        visible={isOpen}
        onClose={() => setOpen(false)}
        overlayStyle={styles.mask}
        containerStyle={styles.card}
      >
        <CleanModelPanel
          modeOptions={modeOptions}
          currentGearModeId={atWork}
          runningGearModeId={busy ? pressed : undefined}
          onSelectGear={(option, level) => press(option.value, level.value)}
          translateLabel={t}
        />
      </BottomSheetModal>
    </>
  );
}

const styles = StyleSheet.create({
  // The map stays to be seen: the robot changes on it.
  mask: { backgroundColor: 'rgba(15, 23, 42, 0.22)' },
  card: { paddingHorizontal: 8 },
});
