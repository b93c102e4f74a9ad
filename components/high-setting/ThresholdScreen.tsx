/*
 * Builds two pages from one pattern, each with a lower and an upper limit, and for the battery a
 * switch too. A ThresholdPage describes what differs, thresholdScreen makes a screen of it, and
 * ThresholdForm holds what the user enters. The form keeps values as they are stored and converts
 * them just for the slider. Nothing is sent before Save, which writes the whole form in one
 * request; restoring leaves the values to the server and reads them anew.
 */
import { Fragment, useState } from 'react';
import { recoveryBatteryApi, recoveryTemperatureApi } from '@/api/device';
import type { RobotParamModule } from '@/api/params';
import {
  CardDivider,
  CardSliderRow,
  CardToggleRow,
  RestoreSaveRow,
  SettingCard,
} from '@/components/robot-settings/cards';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { decimalToPercent, percentToDecimal } from '@/components/robot-settings/values';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { ROBOT_MODULES_CONFIG } from '@/config/robot-states';
import { toSafeNumber } from '@/lib/values';
import { type TextKey, useAppTranslation } from '@/locales';
import { RESET, useRobotActions, useRobotModule } from './use-robot-module';
import { forShownRobot, type ShownRobot } from './use-shown-robot';

/**
 * All that tells one page from the other. The keys have to be parameters of the given module,
 * since the form reads and writes them there.
 */
interface ThresholdPage {
  title: TextKey;
  module: number;
  sliders: readonly { key: string; label: TextKey }[];
  /** A parameter that is on or off. */
  toggle?: { key: string; label: TextKey };
  unit?: string;
  /**
   * This and toStored must undo each other: every move of a slider passes through one, and comes
   * back through the other when it is drawn.
   */
  toShown: (value: number) => number;
  toStored: (shown: number) => number;
  recover: typeof recoveryBatteryApi;
  gestureEnabled: boolean;
}

const battery: ThresholdPage = {
  title: 't_electricity',
  module: ROBOT_MODULES_CONFIG.ROBOT_CONFIG,
  sliders: [
    { key: 'lowBatteryThreshold', label: 't_battery_alarm_threshold' },
    { key: 'highBatteryThreshold', label: 't_battery_upper_threshold' },
  ],
  toggle: { key: 'autoCharge', label: 't_auto_recharge' },
  unit: '%',
  toShown: decimalToPercent,
  toStored: percentToDecimal,
  recover: recoveryBatteryApi,
  gestureEnabled: false,
};

const temperature: ThresholdPage = {
  title: 't_temperature_set',
  module: ROBOT_MODULES_CONFIG.TEMPERATURE_CONFIG,
  sliders: [
    { key: 'lowTemperatureThreshold', label: 't_low_temperature_safety_threshold' },
    { key: 'highTemperatureThreshold', label: 't_high_temperature_protection_threshold' },
  ],
  // Temperatures are stored as they are shown, so 45 stays 45 both ways.
  toShown: (value) => value,
  toStored: (shown) => shown,
  recover: recoveryTemperatureApi,
  gestureEnabled: true,
};

/** Only what the robot reported or the user moved is sent. */
const isThere = (value: unknown) => value !== undefined && value !== null;

/** Two limits of the robot, with the way back to how it was delivered. */
const thresholdScreen = (page: ThresholdPage) =>
  forShownRobot(({ robot }) => {
    const { t } = useAppTranslation();
    // Loading belongs to the page around the form; the port, the values and the rest are passed on
    // to it.
    const { load, ...module } = useRobotModule(robot, page.module);
    return (
      <>
        <SwipeBack enabled={page.gestureEnabled} />
        <SettingPage title={t(page.title)} load={load}>
          <ThresholdForm page={page} robot={robot} {...module} />
        </SettingPage>
      </>
    );
  });

interface ThresholdFormProps extends Omit<ReturnType<typeof useRobotModule>, 'load'> {
  page: ThresholdPage;
  robot: ShownRobot;
}

function ThresholdForm({ page, robot, port, values, readAnew }: ThresholdFormProps) {
  const { t } = useAppTranslation();
  const { change, isPending, busy, save } = useRobotActions(robot);
  const { sliders, toggle, toShown, toStored } = page;
  // Filled once, when the form is mounted; later values don't reach a form that is already there.
  // A limit reported as null gets no entry, so Save doesn't send it unless its slider was moved. A
  // switch reported as false does get one.
  const [form, setForm] = useState<RobotParamModule>(() =>
    Object.fromEntries([
      ...sliders
        .filter(({ key }) => isThere(values[key]))
        .map(({ key }) => [key, toSafeNumber(values[key])]),
      ...(toggle && isThere(values[toggle.key]) ? [[toggle.key, !!values[toggle.key]]] : []),
    ]),
  );
  // Builds on the newest form, so two entries in quick succession don't lose each other.
  const enter = (key: string, value: unknown) => setForm((held) => ({ ...held, [key]: value }));

  // Reads anew whatever came of it: the form doesn't know the delivered values, and after a
  // failure it can't tell which ones hold.
  const restore = async () => {
    await change('restore', (order) => page.recover({ id: robot.id }, order), RESET);
    readAnew();
  };

  // The sliders and the switch are locked while a change runs, so the form that was sent stays the
  // one in view.
  return (
    <SettingCard>
      {sliders.map(({ key, label }) => (
        <Fragment key={key}>
          <CardSliderRow
            label={t(label)}
            value={toShown(toSafeNumber(form[key]))}
            min={0}
            max={100}
            step={1}
            unit={page.unit}
            disabled={busy}
            onValueChange={(shown) => enter(key, toStored(shown))}
          />
          <CardDivider />
        </Fragment>
      ))}
      {toggle && (
        <>
          <CardToggleRow
            label={t(toggle.label)}
            value={form[toggle.key] === true}
            disabled={busy}
            onValueChange={(on) => enter(toggle.key, on)}
          />
          <CardDivider />
        </>
      )}
      <RestoreSaveRow
        isPending={isPending}
        onRestore={restore}
        onSave={() => save((order) => port.write(page.module, form, order))}
      />
    </SettingCard>
  );
}

/**
 * Made once, outside any component. Calling thresholdScreen while drawing would give React a new
 * component each time, and the entries would be lost.
 */
export const ElectricScreen = thresholdScreen(battery);
export const TemperatureSettingScreen = thresholdScreen(temperature);
