/*
 * Renders one path width choice for each task mode that fits the robot model, and writes a picked
 * width at once. All widths come from a single module, read on mount, and PATH_WIDTH_KEYS finds
 * the value of each mode in it. After a successful write the new width is put into the local
 * values and the module is read again, so the rows end up with what the robot holds.
 */
import { Fragment, useEffect } from 'react';
import { robotPort } from '@/api-locale/params';
import { PATH_WIDTH_KEYS, PATH_WIDTHS } from '@/components/robot-settings/options';
import {
  SettingDivider,
  SettingGroup,
  SettingLoadingView,
  SettingUnreadRow,
} from '@/components/robot-settings/rows';
import { robotEndings, useChanges } from '@/components/robot-settings/use-changes';
import { useModules } from '@/components/robot-settings/use-modules';
import { ROBOT_MODULE_TYPES, TASK_MODE } from '@/config/robot-states';
import type { Order } from '@/lib/order';
import { numberOr } from '@/lib/values';
import { type TextKey, useAppTranslation } from '@/locales';
import { useLocaleRobotStore } from '@/stores/locale';
import { SectionTitle, SettingChoiceRow } from './rows';

const MODULE = ROBOT_MODULE_TYPES.COVERAGE_PLANNER;
/**
 * Only the label carries the unit; the bare value is what a row compares with and what gets
 * written.
 */
const OPTIONS = PATH_WIDTHS.map((value) => ({ value, label: `${value} m` }));

interface ModeRow {
  mode: keyof typeof PATH_WIDTH_KEYS;
  title: TextKey;
  /** All robots, when absent. */
  models?: readonly string[];
}

/**
 * The order here is the order of the rows. A Q7 gets the first three and the dust mop, an R9Arov
 * the first three and the last, a Z7Ozi all five, and a model named nowhere here just the first
 * three.
 */
const MODES: readonly ModeRow[] = [
  { mode: TASK_MODE.MOVING, title: 't_moving' },
  { mode: TASK_MODE.VACUUMING, title: 't_vacuuming' },
  { mode: TASK_MODE.SCRUBBING, title: 't_wash_floor' },
  { mode: TASK_MODE.DUST_MOP, title: 't_thrust_dust', models: ['Q7', 'Z7Ozi'] },
  { mode: TASK_MODE.SCRUB_AND_VACUUM, title: 't_scrub_and_vacuum', models: ['Z7Ozi', 'R9Arov'] },
];

/** How far apart the robot lays its paths, for each task mode. */
export function PlanWidthSection({ showTitle }: { showTitle: boolean }) {
  const { t } = useAppTranslation();
  const model = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotModel);
  const { values, state, read, readAgain, put } = useModules(robotPort, robotEndings);
  const { change, isPending } = useChanges('locale');
  useEffect(() => {
    read(MODULE);
  }, [read]);

  const write = async (mode: ModeRow['mode'], pathWidth: unknown) => {
    // A write names the mode beside one width, whereas the values that are read have a separate
    // key for each mode.
    const send = (order: Order) => robotPort.write(MODULE, { modeType: mode, pathWidth }, order);
    const toast = { tone: 'success', text: 't_save_success' } as const;
    // Without success the local values stay untouched. The mode as a string is the key of the
    // change, and isPending has to be asked with the same string to find the row at work.
    if (!(await change(String(mode), send, toast, () => readAgain(MODULE)))) return;
    put({ [PATH_WIDTH_KEYS[mode]]: pathWidth });
    read(MODULE);
  };

  // One at a time for all modes.
  const writing = MODES.find(({ mode }) => isPending(String(mode)))?.mode;
  return (
    <>
      {showTitle && <SectionTitle title="t_path_width" />}
      <SettingGroup>
        {['unread', 'loading'].includes(state(MODULE)) ? (
          <SettingLoadingView text={t('t_loading')} />
        ) : (
          MODES.filter(({ models }) => models?.includes(model) ?? true).map(
            ({ mode, title }, index) => (
              <Fragment key={mode}>
                {index > 0 && <SettingDivider />}
                {state(MODULE) === 'failed' ? (
                  <SettingUnreadRow title={t(title)} onRead={() => read(MODULE)} />
                ) : (
                  <SettingChoiceRow
                    title={title}
                    value={numberOr(values[PATH_WIDTH_KEYS[mode]], 0.2)}
                    options={OPTIONS}
                    pending={mode === writing}
                    disabled={writing !== undefined}
                    onChange={(metres) => write(mode, metres)}
                  />
                )}
              </Fragment>
            ),
          )
        )}
      </SettingGroup>
    </>
  );
}
