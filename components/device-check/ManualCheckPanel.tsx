import { useRef, useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';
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
    return [robot, reportsOn !== undefined && isPartOn(part, reportsOn, lastReport())];
  };
  const text = useLiveText(() => item.text(...read()));
  const label = resolveI18nText(text, t);
  const spoken = [t(item.name), ...(item.position ? [t(item.position)] : []), label];
  const lastRun = useRef<object>(undefined);
  const run = async () => {
    const own = {};
    lastRun.current = own;
    const isOn = await item.run?.(...read());
    // A start may answer after the stop that followed it.
    if (isOn === undefined || lastRun.current !== own) return;
    setPartOn(part, isOn, lastReport());
    return isOn;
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
  /** Gives whether the part may run by now. */
  run: () => Promise<boolean | undefined>;
}

function CommandButton({ run, ...looks }: CommandButtonProps) {
  /** A stop was pressed once more: it follows one without an answer. */
  const again = useRef(false);
  const [press, busy] = useSingleFlight(async () => {
    do again.current = false;
    while ((await run()) && again.current);
  });
  return (
    <SettingActionButton
      {...looks}
      pending={busy}
      onPress={() => {
        again.current = busy;
        press();
      }}
    />
  );
}

/** Each is a record of its own. */
const lastReport = () => useLocaleRobotStore.getState().realtime.chassisStatus;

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
