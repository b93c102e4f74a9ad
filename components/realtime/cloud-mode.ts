/*
 * Fills in the realtime screen's mode for robots reached over the fleet server. The hooks turn the
 * robot store's latest record into a report, while send and openAlarms act on a user's press and
 * read the store or the arguments at that moment. Where there is no matching or recent record, the
 * report is NO_REPORT, so old figures are not shown as current.
 */
import { router } from 'expo-router';
import { TaskActionType, taskActionApi } from '@/api/device';
import { useModeOptions } from '@/components/clean-mode/gears';
import { useRobotNow } from '@/components/robot/known';
import { getRobotStateTranslationKey, isKnownRobotState } from '@/config/robot-states';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useAppStore, useRobotStore } from '@/stores';
import { useRobotFeature, useRobotModel } from '@/stores/robot-store';
import { CloudMoreSheet } from './CloudMoreSheet';
import { readCloudProgress } from './cloud-progress';
import { NO_REPORT, type RealtimeMode } from './mode';
import { useCloudMap } from './use-cloud-map';

/**
 * Keyed by the screen's commands; send looks up the server's action type here.
 */
const ACTION_TYPES = {
  startClean: TaskActionType.CONTINUE,
  pauseClean: TaskActionType.PAUSE,
  stopClean: TaskActionType.END,
  startCharge: TaskActionType.RECHARGE,
};

/** In the list of alarms and operations. */
const FAULT_ALARMS = 3;

/** As the robot's reports have it; its map's answer may be older than a new name. */
const nameOf = ({ lastRobot, robotName }: ReturnType<typeof useRobotStore.getState>) =>
  lastRobot?.name || robotName;

/** Over the fleet server. */
export const cloudRealtime: RealtimeMode = {
  scope: 'cloud',
  useRobotName: () => useRobotStore(nameOf),
  useMapName: () => useRobotStore(({ robotMapName }) => robotMapName),

  useReport(watchedId) {
    const { t } = useAppTranslation();
    // Without a watched id the current robot counts. With one, a record of another robot is
    // treated as none, so the robot seen before is not shown under the watched one's name.
    const robot = useRobotStore(({ robotInfo }) =>
      watchedId === undefined || robotInfo?.id === watchedId ? robotInfo : null,
    );
    const isOutdated = useRobotNow('cloud', ({ sure }) => sure === 'old');
    if (!robot || isOutdated) return NO_REPORT;
    // A missing status counts as state 0.
    const state = robot.robotStatus ?? 0;
    const { isReclean, ...progress } = readCloudProgress(robot.clean);
    // Only a real true counts as running. Otherwise the task is left out and its figures are null,
    // even if the record still carries some, while the levels stay.
    const isRunning = robot.haveTaskRunning === true;
    // A state that the app doesn't know gets the server's own words as its title.
    return {
      state,
      stateTitle: isKnownRobotState(state)
        ? t(getRobotStateTranslationKey(state))
        : wordsOf(robot.work_status).trim(),
      levels: {
        freshWater: robot.freshWater ?? 0,
        sewageWater: robot.sewageWater ?? 0,
        battery: robot.battery ?? 0,
      },
      task: isRunning ? { title: String(robot.clean?.title ?? ''), isReclean } : undefined,
      progress: isRunning ? progress : NO_REPORT.progress,
    };
  },

  useLiveMap: useCloudMap,

  // Gives no "reported" gear, which in this mode means that nobody tells which one is at work.
  useCleanDevice() {
    const model = useRobotModel();
    const hasMopLevels = useRobotFeature('dustMopVacuumParamsSupport');
    return { modeOptions: useModeOptions(model, hasMopLevels) };
  },

  send: (command, id, order) => taskActionApi({ id, type: ACTION_TYPES[command] }, order),

  // Runs on a press, hence getState() in place of a hook. Without an id nothing opens. The device
  // and the alarm type are put into the store before the route changes.
  openAlarms(watched) {
    const store = useRobotStore.getState();
    const device = watched ?? { id: store.robotInfo?.id, name: nameOf(store) };
    if (!device.id) return;
    useAppStore.getState().setAlarmOperation({ device, type: FAULT_ALARMS });
    router.push('/alarm-operation-list');
  },

  MoreSheet: CloudMoreSheet,
};
