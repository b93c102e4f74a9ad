/*
 * Lists one row for each task mode that the robot's model offers, and lets the user pick a path
 * width for it. A press remembers the row and opens the dialog; the pick is then sent for that
 * row's mode. All the widths live in one module, each under its own key, and a new one is shown
 * once the robot accepted it.
 */
import { Fragment, useState } from 'react';
import { CardDisclosureRow, CardDivider, SettingCard } from '@/components/robot-settings/cards';
import { PATH_WIDTH_KEYS, PATH_WIDTHS } from '@/components/robot-settings/options';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { ROBOT_MODULES_CONFIG, TASK_MODE } from '@/config/robot-states';
import type { RobotModel } from '@/config/robots/models';
import type { Order } from '@/lib/order';
import { type TextKey, useAppTranslation } from '@/locales';
import { DistanceDialog } from './DistanceDialog';
import { isRobotBusy, useRobotActions, useRobotModule } from './use-robot-module';
import { forShownRobot } from './use-shown-robot';

/**
 * The mode has two uses: it finds the key under which the width is read, and it is sent along with
 * a new width.
 */
interface PlanSweepWidthRow {
  label: TextKey;
  mode: keyof typeof PATH_WIDTH_KEYS;
  /** All robots, when absent. */
  models?: readonly RobotModel[];
}

/**
 * A Z7Ozi gets all four rows, an R9Arov the first three, any other model the first two.
 */
const ROWS: readonly PlanSweepWidthRow[] = [
  { label: 't_wash_floor', mode: TASK_MODE.SCRUBBING },
  { label: 't_vacuuming', mode: TASK_MODE.VACUUMING },
  {
    label: 't_scrub_and_vacuum',
    mode: TASK_MODE.SCRUB_AND_VACUUM,
    models: ['Z7Ozi', 'R9Arov'],
  },
  { label: 't_thrust_dust', mode: TASK_MODE.DUST_MOP, models: ['Z7Ozi'] },
];

/** How far apart the robot lays its paths, for each task mode. */
export const PlanSweepWidthScreen = forShownRobot(({ robot }) => {
  const { t } = useAppTranslation();
  const { port, load, values, put, readAnew } = useRobotModule(
    robot,
    ROBOT_MODULES_CONFIG.COVERAGE_PLANNER,
  );
  const { change, isPending } = useRobotActions(robot);
  // Kept apart from the row, so that title and value stay in the dialog while it closes.
  const [picking, setPicking] = useState(false);
  const [row, setRow] = useState<PlanSweepWidthRow>();

  const open = (chosen: PlanSweepWidthRow) => {
    if (isRobotBusy()) return;
    setRow(chosen);
    setPicking(true);
  };
  // Closes the dialog first; the row itself then shows that the change is pending.
  const pick = async (pathWidth: number) => {
    setPicking(false);
    if (!row || !robot.id) return;
    // Writing and reading differ in form. A width of 0.3 is sent as pathWidth: 0.3 with the
    // modeType, but is held under the mode's own key, which is why put gets another object than
    // the robot.
    const key = PATH_WIDTH_KEYS[row.mode];
    const keys = { pathWidth, modeType: row.mode };
    const send = (order: Order) => port.write(ROBOT_MODULES_CONFIG.COVERAGE_PLANNER, keys, order);
    if (await change(key, send, undefined, readAnew)) put({ [key]: pathWidth });
  };

  return (
    <>
      <SettingPage title={t('t_path_width')} load={load}>
        <SettingCard>
          {ROWS.filter(({ models }) => models?.includes(robot.model) ?? true).map((each, index) => {
            // Also the name of the change, so one row waits while the others stay as they are. A
            // width that wasn't reported is shown as 0m.
            const key = PATH_WIDTH_KEYS[each.mode];
            return (
              <Fragment key={key}>
                {index > 0 && <CardDivider />}
                <CardDisclosureRow
                  label={t(each.label)}
                  value={`${values[key] ?? 0}m`}
                  pending={isPending(key)}
                  onPress={() => open(each)}
                />
              </Fragment>
            );
          })}
        </SettingCard>
      </SettingPage>
      <DistanceDialog
        asTiles
        visible={picking}
        title={row ? t(row.label) : ''}
        choices={PATH_WIDTHS}
        value={row && values[PATH_WIDTH_KEYS[row.mode]]}
        onPick={pick}
        onClose={() => setPicking(false)}
      />
    </>
  );
});
