import { useState, useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';
import { SettingActionButton } from '@/components/robot-settings/rows';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useSingleFlight } from '@/lib/use-single-flight';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { useBaseStation, useLocaleRobotStore } from '@/stores/locale';
import { isPartOn, setPartOn, useSwitchedParts } from '@/stores/locale/switched-parts';
import { CheckCards, CheckRow, keyOf } from './CheckCards';
import type { LiveRobot, ManualCheckItem } from './manual-items';

/** The user tries the robot's parts one by one, and watches what it reports of them. */
export const ManualCheckPanel = ({ cards }: { cards: ManualCheckItem[][] }) => (
  <CheckCards cards={cards} row={(item) => <ManualRow item={item} />} />
);

function ManualRow({ item }: { item: ManualCheckItem }) {
  const { t } = useAppTranslation();
  const serial = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch);
  const part = `${serial} ${keyOf(item)}`;
  /** What the robot had reported when it was last commanded here. */
  const [formerReport, setFormerReport] = useState<unknown>();
  const read = (): LiveRobot => ({
    ...liveRobot(part),
    hasReported: lastReport() !== formerReport,
  });
  const text = resolveI18nText(
    useLiveText(() => item.text(read())),
    t,
  );
  const spoken = [t(item.name), ...(item.position ? [t(item.position)] : []), text];
  const run = async () => {
    const isOn = await item.run?.(read());
    if (isOn === undefined) return;
    setPartOn(part, isOn);
    setFormerReport(lastReport());
  };
  return (
    <CheckRow item={item}>
      {item.run ? (
        // What runs by now, as the robot reports, can be stopped however late it answers.
        <CommandButton key={text} label={text} spokenLabel={spoken.join(', ')} run={run} />
      ) : (
        <ThemedText style={styles.value}>{text}</ThemedText>
      )}
    </CheckRow>
  );
}

interface CommandButtonProps {
  label: string;
  spokenLabel: string;
  run: () => Promise<void>;
}

function CommandButton({ run, ...labels }: CommandButtonProps) {
  const [press, busy] = useSingleFlight(run);
  return <SettingActionButton {...labels} pending={busy} disabled={busy} onPress={press} />;
}

/** Each is a record of its own. */
const lastReport = () => useLocaleRobotStore.getState().realtime.chassisStatus;

/** As the robot last reported it. */
function liveRobot(part: string) {
  const { realtime } = useLocaleRobotStore.getState();
  const { status, businessStatus } = useBaseStation.getState();
  return {
    chassis: realtime.chassisStatus ?? {},
    state: realtime.robotState,
    station: { ...businessStatus, running: status.running },
    isSwitchedOn: isPartOn(part),
  };
}

function follow(change: () => void) {
  const ends = [useLocaleRobotStore, useBaseStation, useSwitchedParts].map((store) =>
    store.subscribe(change),
  );
  return () => {
    for (const end of ends) end();
  };
}

/** The robot reports many times a second: a row is drawn anew only when its text changes. */
const useLiveText = (read: () => string) => useSyncExternalStore(follow, read);

const styles = StyleSheet.create({
  value: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, flexShrink: 1, textAlign: 'right' },
});
