import { useRef, useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';
import { addressee } from '@/components/robot/command';
import { SettingActionButton } from '@/components/robot-settings/rows';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useSingleFlight } from '@/lib/use-single-flight';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { useBaseStation, useLocaleRobotStore } from '@/stores/locale';
import {
  isPartOn,
  setPartOn,
  useSwitchedParts,
  wasSwitchedOn,
} from '@/stores/locale/switched-parts';
import { CheckCards, CheckRow, keyOf } from './CheckCards';
import { type LiveRobot, type ManualCheckItem, STOPS } from './manual-items';

/** The user tries the robot's parts one by one, and watches what it reports of them. */
export const ManualCheckPanel = ({ cards }: { cards: ManualCheckItem[][] }) => (
  <CheckCards cards={cards} row={(item) => <ManualRow item={item} />} />
);

function ManualRow({ item }: { item: ManualCheckItem }) {
  const { t } = useAppTranslation();
  const serial = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch);
  const part = `${serial} ${keyOf(item)}`;
  const read = (): [LiveRobot, boolean] => {
    const robot = liveRobot(part);
    const reportsOn = item.reportsOn?.(robot);
    return [robot, reportsOn !== undefined && isPartOn(part, reportsOn)];
  };
  const text = useLiveText(() => item.text(...read()));
  const label = resolveI18nText(text, t);
  const spoken = [t(item.name), ...(item.position ? [t(item.position)] : []), label];
  const newest = useRef<object>(undefined);
  const run = async () => {
    const own = {};
    newest.current = own;
    const isOn = await item.run?.(addressee('locale'), ...read());
    const isSwitch = item.reportsOn && typeof isOn === 'boolean';
    // What was pressed before may be answered later.
    if (isSwitch && newest.current === own) setPartOn(part, isOn);
  };
  return (
    <CheckRow item={item}>
      {item.run ? (
        <CommandButton
          // What runs by now, as the robot reports, can be stopped however late it answers.
          key={text}
          always={STOPS.includes(text)}
          label={label}
          spokenLabel={spoken.join(', ')}
          run={run}
        />
      ) : (
        <ThemedText style={styles.value}>{label}</ThemedText>
      )}
    </CheckRow>
  );
}

interface CommandButtonProps {
  label: string;
  spokenLabel: string;
  /** It stops the part. */
  always: boolean;
  run: () => Promise<void>;
}

function CommandButton({ run, ...looks }: CommandButtonProps) {
  const [press, busy] = useSingleFlight(run);
  // Only a stop can be pressed again meanwhile.
  return <SettingActionButton {...looks} pending={busy} onPress={busy ? run : press} />;
}

/** As the robot last reported it. */
function liveRobot(part: string): LiveRobot {
  const { realtime } = useLocaleRobotStore.getState();
  const { status, businessStatus } = useBaseStation.getState();
  return {
    chassis: realtime.chassisStatus ?? {},
    state: realtime.robotState,
    station: { ...businessStatus, running: status.running },
    wasSwitchedOn: wasSwitchedOn(part),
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
