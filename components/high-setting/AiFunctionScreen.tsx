/*
 * Lets the user edit the robot's recognition switches and its distances and waiting time around
 * people. The screen reads one robot module, fills its gaps with defaults and hands the result to
 * a form, which keeps its own copy. Switches, slider and choice dialog change that copy alone; the
 * save button writes all of it back to the same module.
 */
import { Fragment, useState } from 'react';
import {
  CardActionButton,
  CardActionRow,
  CardDisclosureRow,
  CardDivider,
  CardSliderRow,
  SettingCard,
} from '@/components/robot-settings/cards';
import type { ParameterPort, RobotParamModule } from '@/components/robot-settings/port';
import { SectionTitle } from '@/components/robot-settings/rows';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { SwitchRow } from '@/components/widgets/ListRow';
import { ROBOT_MODULES_CONFIG } from '@/config/robot-states';
import { toSafeNumber } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { ChoiceDialog } from './ChoiceDialog';
import { isRobotBusy, useRobotActions, useRobotModule } from './use-robot-module';
import { forShownRobot, type ShownRobot } from './use-shown-robot';

/**
 * The order here is the order on the screen. `as const` keeps the keys literal, so that
 * `AiFunctionSettings` can be built from them.
 */
const SWITCHES = [
  {
    key: 'dryGarbageRecognition',
    label: 't_dry_garbage_recognition',
    description: 't_dry_garbage_recognition_desc',
  },
  {
    key: 'wetGarbageRecognition',
    label: 't_wet_garbage_recognition',
    description: 't_wet_garbage_recognition_desc',
  },
  {
    key: 'pedestrianRecognition',
    label: 't_pedestrian_recognition',
    description: 't_pedestrian_recognition_desc',
  },
] as const;

/** Those that are chosen from a list. */
const CHOICES = {
  pedestrianWaitSeconds: {
    label: 't_pedestrian_wait_duration',
    values: [0, 5, 10, 15, 20, 25, 30],
    write: (value: number) => `${value}s`,
  },
  pedestrianDetourDistance: {
    label: 't_pedestrian_detour_distance',
    values: [0.2, 0.3],
    // One decimal keeps the tail of a floating-point number off the screen: 0.30000000000000004
    // shows as "0.3m".
    write: (value: number) => `${value.toFixed(1)}m`,
  },
} as const;
type ChoiceKey = keyof typeof CHOICES;

/**
 * Follows the two tables above: a new entry in either won't compile until `settingsOf` gives it a
 * value. The stop distance is named apart because it has a slider and stands in neither table.
 */
type AiFunctionSettings = Record<(typeof SWITCHES)[number]['key'], boolean> &
  Record<ChoiceKey | 'pedestrianStopDistance', number>;

/** What the robot doesn't tell is on, or at its least. */
const settingsOf = (values: RobotParamModule): AiFunctionSettings => ({
  dryGarbageRecognition: !!(values.dryGarbageRecognition ?? true),
  wetGarbageRecognition: !!(values.wetGarbageRecognition ?? true),
  pedestrianRecognition: !!(values.pedestrianRecognition ?? true),
  pedestrianStopDistance: toSafeNumber(values.pedestrianStopDistance ?? 0.5),
  pedestrianWaitSeconds: toSafeNumber(values.pedestrianWaitSeconds ?? 5),
  pedestrianDetourDistance: toSafeNumber(values.pedestrianDetourDistance ?? 0.2),
});

/** What the robot recognises, and how it avoids people. */
export const AiFunctionScreen = forShownRobot(({ robot }) => {
  const { t } = useAppTranslation();
  // `ROBOT_CONFIG` must be the module that the form saves to as well, since the form gets its
  // values from here and its `port` too.
  const { port, load, values } = useRobotModule(robot, ROBOT_MODULES_CONFIG.ROBOT_CONFIG);
  return (
    <SettingPage title={t('t_ai_function_settings')} load={load}>
      <AiFunctionForm robot={robot} port={port} loaded={settingsOf(values)} />
    </SettingPage>
  );
});

interface AiFunctionFormProps {
  robot: ShownRobot;
  port: ParameterPort;
  loaded: AiFunctionSettings;
}

function AiFunctionForm({ robot, port, loaded }: AiFunctionFormProps) {
  const { t } = useAppTranslation();
  const { isPending, busy, save } = useRobotActions(robot);
  // Only the first render takes `loaded`; a later value of that prop doesn't replace what the form
  // holds.
  const [settings, setSettings] = useState(loaded);
  // Merges into the latest held settings, so that two changes before the next render both count.
  const enter = (changes: Partial<AiFunctionSettings>) =>
    setSettings((held) => ({ ...held, ...changes }));
  const [choosing, setChoosing] = useState(false);
  // The first value only gives the closed dialog a valid table entry; pressing a row sets the key
  // before the dialog opens. It stays after closing, so the dialog always has choices to render.
  const [key, setKey] = useState<ChoiceKey>('pedestrianWaitSeconds');
  // Belongs to the row that was pressed last: for the detour distance the dialog offers "0.2m" and
  // "0.3m".
  const { values, write } = CHOICES[key];

  return (
    <>
      <SettingCard>
        {SWITCHES.map(({ key, label, description }, index) => (
          <Fragment key={key}>
            {index > 0 && <CardDivider />}
            <SwitchRow
              label={t(label)}
              description={t(description)}
              on={settings[key]}
              disabled={busy}
              onTurn={(on) => !isRobotBusy() && enter({ [key]: on })}
            />
          </Fragment>
        ))}
      </SettingCard>
      <SectionTitle title={t('t_pedestrian_avoidance_params')} />
      <SettingCard>
        <CardSliderRow
          label={t('t_pedestrian_stop_distance')}
          value={settings.pedestrianStopDistance}
          min={0.5}
          max={2}
          step={0.1}
          unit="m"
          disabled={busy}
          onValueChange={(pedestrianStopDistance) => enter({ pedestrianStopDistance })}
        />
        {(Object.keys(CHOICES) as ChoiceKey[]).map((each) => (
          <Fragment key={each}>
            <CardDivider />
            <CardDisclosureRow
              label={t(CHOICES[each].label)}
              value={CHOICES[each].write(settings[each])}
              disabled={busy}
              onPress={() => {
                // `busy` dates from the last render, while this asks at the moment of the press. A
                // dialog should not open on settings that are locked by then.
                if (isRobotBusy()) return;
                setKey(each);
                setChoosing(true);
              }}
            />
          </Fragment>
        ))}
        <CardDivider />
        <CardActionRow>
          <CardActionButton
            label={t('t_save')}
            pending={isPending('save')}
            onPress={() =>
              save((order) => port.write(ROBOT_MODULES_CONFIG.ROBOT_CONFIG, settings, order), {
                saved: settings,
              })
            }
          />
        </CardActionRow>
      </SettingCard>
      <ChoiceDialog
        visible={choosing}
        choices={values.map((value) => ({ value, label: write(value) }))}
        chosen={settings[key]}
        onChoose={(value) => {
          // Choosing 0.3 for the detour distance changes the held copy and its row to "0.3m"; the
          // robot gets it with the next save.
          enter({ [key]: value });
          setChoosing(false);
        }}
        onClose={() => setChoosing(false)}
      />
    </>
  );
}
