import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { CleanModelPanel } from '@/components/clean-mode/CleanModelPanel';
import { createGearModeId, type GearModeId } from '@/components/clean-mode/gears';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { ToolButton } from '@/components/widgets/ToolButton';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import type { RealtimeMode } from './mode';

/** Changes at once what the robot cleans with; a press on the gear at work stops it. */
export function CleanModeTool({ mode }: { mode: RealtimeMode }) {
  const { t } = useAppTranslation();
  const [isOpen, setOpen] = useState(false);
  const { modeOptions, gear, turn } = mode.useCleanDevice();
  const [pressed, setPressed] = useState<GearModeId>();
  const [press, busy] = useSingleFlight((taskMode: number, level: number) => {
    const id = createGearModeId(taskMode, level);
    setPressed(id);
    return turn(taskMode, level, id !== gear);
  });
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
