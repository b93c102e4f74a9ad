/*
 * Lets the user tune the gears of one task mode, with a tab for each intensity, and writes them to
 * the robot. A slider's value is layered: the delivered one, over it what the robot holds, over
 * that what the user has moved. Saving and resetting both pass through `send`, which reads the
 * robot again before it lets go of the moved values. Changing the tab drops them at once and reads
 * as well.
 */
import { Fragment, memo, useCallback, useEffect, useState } from 'react';
import {
  type ChassisModeParams,
  getRobotModeConfig,
  ROBOT_MODULE_TYPES,
  resetChassisParam,
  setRobotModeConfig,
} from '@/api-locale/robot';
import { FormButton } from '@/components/form/FormButton';
import { dataOf } from '@/components/page/answers';
import { BarButton } from '@/components/page/BarButton';
import { PageFoot } from '@/components/page/PageFoot';
import {
  SettingDivider,
  SettingGroup,
  SettingLoadingView,
  SettingTabs,
  SettingUnreadRow,
} from '@/components/robot-settings/rows';
import { SettingWindow } from '@/components/robot-settings/SettingPage';
import { robotEndings, useChanges } from '@/components/robot-settings/use-changes';
import { useRead } from '@/components/robot-settings/use-read';
import { SettingSliderRow } from '@/components/robot-settings/ValueSlider';
import type { CleanGearOption } from '@/config/robot-features';
import type { Order } from '@/lib/order';
import { recordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { type CleanLevelMode, gearsFrom } from './clean-levels';

const moduleType = ROBOT_MODULE_TYPES.CHASSIS_CONTROL;

interface CleanLevelModeSheetProps {
  mode: CleanLevelMode;
  onClose: () => void;
}

/** The gears of one task mode, for each of its intensities. */
export function CleanLevelModeSheet({ mode, onClose }: CleanLevelModeSheetProps) {
  const { t } = useAppTranslation();
  const { modeType, levels, gearOptions } = mode;
  // `isRead` has three states here: undefined counts as waiting, false gives rows that read again
  // when pressed, and true gives the sliders.
  const { data: entries, isRead, isReading, read, readAgain } = useChassisParams(modeType);
  const { change, isPending } = useChanges('locale');
  // Undefined until the user picks a tab, saves or resets; until then the tab follows the robot.
  const [chosen, setChosen] = useState<number>();
  /** What the user has moved at this intensity. */
  const [moved, setMoved] = useState<Record<string, number>>({});

  const applied = entries.find(({ applyIntensity }) => applyIntensity)?.cleanIntensityType;
  // The user's choice wins, then the intensity that the robot applies, then the first level. If
  // the robot applies 2 and nothing was picked, tab 2 is open.
  const level = chosen ?? applied ?? levels[0]?.value ?? 1;
  const entry = entries.find(({ cleanIntensityType }) => cleanIntensityType === level);
  // The later spread wins: a gear delivered at 1, held by the robot at 2 and moved to 3 shows 3,
  // and 3 is what gets saved.
  const gears = { ...gearsFrom(gearOptions, entry), ...moved };
  const busy = isPending('save') || isPending('reset');
  // Wider than `busy`: a read in progress blocks saving and resetting, but the sliders are locked
  // only by `busy`.
  const isWaiting = busy || isReading || isRead === undefined;

  // Must keep its identity, or the memo of GearRow would be of no use. Updating from the held
  // state keeps earlier moves when several come before the next render.
  const move = useCallback(
    (itemKey: string, value: number) => setMoved((held) => ({ ...held, [itemKey]: value })),
    [],
  );
  // The moves belong to the intensity that is being left. If they stayed, they would lie over the
  // gears of the new one and be saved there.
  const choose = (value: number) => {
    setChosen(value);
    setMoved({});
    read();
  };
  /** Until the sliders show what the robot then holds, they can't be moved. */
  const send = async (request: ReturnType<typeof setRobotModeConfig>) => {
    const answer = await request;
    // Any other code keeps the moves, so the user's settings aren't lost with a refused request.
    // The moves go only after the read: dropped earlier, the sliders would jump back to the old
    // values until the answer came.
    if (answer.code === 200) {
      await read();
      setMoved({});
    }
    return answer;
  };

  const save = () => {
    const gear = { modeType, cleanIntensityType: level };
    // Pins the tab. `level` may come from what the robot applies, and the read after saving could
    // otherwise switch to another tab.
    setChosen(level);
    // Sends all gears of the mode at this intensity, not only those that were moved.
    return change(
      'save',
      (order) => send(setRobotModeConfig({ moduleType, ...gear, paramsChassisItem: gears }, order)),
      { tone: 'success', text: 't_save_success' },
    );
  };
  const restore = async () => {
    const question = { title: 't_restore_default', message: 't_restore_default_tip' };
    // Declining ends here, before the tab is pinned or anything is sent.
    if (!(await confirmAppAlert(question))) return;
    setChosen(level);
    const reset = (order: Order) =>
      send(resetChassisParam({ modeType, cleanIntensityType: level }, order));
    // The callback at the end drops the moves first and then reads, the other way round from
    // `send`, so whatever was moved no longer covers what the read brings.
    await change('reset', reset, { tone: 'success', text: 't_reset_success' }, () => {
      setMoved({});
      return readAgain();
    });
  };

  // The loading view shows only while nothing has been read; once `isRead` is true, a further read
  // leaves the sliders in place. In each row `label` and `value` follow the spread of the gear, so
  // they replace its text key and its delivered value.
  return (
    <SettingWindow
      visible
      title={t(mode.title)}
      backIcon="close"
      onClose={onClose}
      headerRight={
        <BarButton
          title={t('t_restore_default')}
          busy={isPending('reset')}
          disabled={isWaiting}
          onPress={restore}
        />
      }
      footer={
        <PageFoot>
          <FormButton title={t('t_save')} disabled={isWaiting || !isRead} onPress={save} />
        </PageFoot>
      }
    >
      <SettingTabs
        list={levels.map(({ value, label }) => ({ value: String(value), label: t(label) }))}
        value={String(level)}
        onValueChange={(value) => choose(Number(value))}
      />
      <SettingGroup>
        {!isRead && isWaiting ? (
          <SettingLoadingView text={t('t_loading')} />
        ) : (
          gearOptions.map((gear, index) => (
            <Fragment key={gear.itemKey}>
              {index > 0 && <SettingDivider />}
              {isRead ? (
                <GearRow
                  {...gear}
                  label={t(gear.label)}
                  value={gears[gear.itemKey] ?? gear.min}
                  disabled={busy}
                  onMove={move}
                />
              ) : (
                <SettingUnreadRow title={t(gear.label)} onRead={read} />
              )}
            </Fragment>
          ))
        )}
      </SettingGroup>
    </SettingWindow>
  );
}

interface GearRowProps extends Omit<CleanGearOption, 'label'> {
  label: string;
  disabled: boolean;
  onMove: (itemKey: string, value: number) => void;
}

/** Drawn anew only when its own gear changes. */
const GearRow = memo(({ itemKey, onMove, ...slider }: GearRowProps) => (
  <SettingSliderRow
    {...slider}
    unit={` / ${slider.max}`}
    onChange={(value) => onMove(itemKey, value)}
  />
));

/** What the robot holds for each intensity of a task mode. */
function useChassisParams(modeType: number) {
  const params = useRead<ChassisModeParams[]>(
    [],
    async (signal) => {
      // The signal is passed on so that useRead can abort the request.
      const data = await dataOf(getRobotModeConfig({ moduleType, modeType }, { signal }));
      // An answer without a list must fail the read. Taken as empty, it would show the delivered
      // values as if the robot held them, and saving would write them.
      if (!Array.isArray(data)) throw new Error('The task mode has no gears');
      return recordsOf(data);
    },
    robotEndings,
  );
  const { read } = params;
  // Starts the first read on mounting. It depends on `read`, so a new task mode that changes
  // `read` is read as well.
  useEffect(() => {
    read();
  }, [read]);
  return params;
}
