import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { CleanModelPanel } from '@/components/clean-mode/CleanModelPanel';
import { createGearModeId, type GearModeId } from '@/components/clean-mode/gears';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { ToolButton } from '@/components/widgets/ToolButton';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { onPageEnd } from '@/platform/page-end';
import { keepStopFree } from '@/stores/feedback/toasts';
import type { RealtimeMode } from './mode';
import { dropLateStop } from './own-gear';

/** Up to its tabs, in px with normal letters. */
const SHEET_HEIGHT = 190;

/**
 * Changes at once what the robot cleans with. A press on the gear at work stops it, and so does leaving,
 * unless a task runs.
 */
export function CleanModeTool({ mode }: { mode: RealtimeMode }) {
  const { t } = useAppTranslation();
  const [isOpen, setOpen] = useState(false);
  const { modeOptions, gear, turn } = mode.useCleanDevice();
  const [pressed, setPressed] = useState<GearModeId>();
  const turning = useRef<Promise<void>>(undefined);
  const [press, busy] = useSingleFlight((taskMode: number, level: number) => {
    const id = createGearModeId(taskMode, level);
    setPressed(id);
    dropLateStop(mode.scope);
    turning.current = turn(taskMode, level, id !== gear);
    return turning.current;
  });

  const leave = useEffectEvent(async () => {
    if (busy) await turning.current;
    if (!mode.isTaskRunning()) mode.stopOwnGear();
  });
  // Before the robot's home, which may close with it, forgets the robot.
  useLayoutEffect(() => () => void leave(), []);
  useEffect(() => onPageEnd(() => void leave()), []);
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
          currentGearModeId={gear}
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
