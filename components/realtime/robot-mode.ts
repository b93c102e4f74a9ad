/*
 * Fills in the realtime screen's mode for a robot on its own network. The report is put together
 * from the locale stores, field by field, and has three stages: nothing before the first report,
 * only the last state while the robot is out of reach, and everything otherwise. Commands go to
 * the robot's own task API, where ending a task takes a different call from the rest.
 */
import { TaskActionType } from '@/api/device';
import { quitTaskNoReturn, taskAction } from '@/api-locale/task';
import { createGearModeId, useModeOptions } from '@/components/clean-mode/gears';
import { useRobotNow } from '@/components/robot/known';
import { getRobotStateTranslationKey } from '@/config/robot-states';
import { useAppTranslation } from '@/locales';
import {
  useFeatureFlag,
  useHasReported,
  useLocaleRobotStore,
  useTaskStatusStorage,
} from '@/stores/locale';
import { NO_REPORT, type RealtimeMode } from './mode';
import { RobotMoreSheet } from './RobotMoreSheet';
import { useRobotMap } from './use-robot-map';

/**
 * Has no stopClean, which send handles before it looks here.
 */
const ACTION_TYPES = {
  startClean: TaskActionType.CONTINUE,
  pauseClean: TaskActionType.PAUSE,
  startCharge: TaskActionType.RECHARGE,
};

/** On the robot's own network. */
export const robotRealtime: RealtimeMode = {
  scope: 'locale',
  useRobotName: () => useLocaleRobotStore(({ baseInfo }) => baseInfo.robotName),
  useMapName: () => useLocaleRobotStore(({ baseInfo }) => baseInfo.robotMapName),

  useReport() {
    const { t } = useAppTranslation();
    const state = useLocaleRobotStore(({ realtime }) => realtime.robotState);
    const chassis = useLocaleRobotStore(({ realtime }) => realtime.chassisStatus);
    // The task code is the title, or the task id if the code is blank. If both are blank, no task
    // is reported.
    const title = useTaskStatusStorage(
      ({ realtime }) => realtime.taskCode.trim() || realtime.taskId.trim(),
    );
    const isReclean = useTaskStatusStorage(({ realtime }) => realtime.additionalTask);
    const cleanArea = useTaskStatusStorage(({ realtime }) => realtime.cleanArea);
    const percentage = useTaskStatusStorage(({ realtime }) => realtime.percentage);
    // Multiplied by 60 because TaskProgress counts in seconds: 2.5 becomes 150.
    const workingTime = useTaskStatusStorage(({ realtime }) => realtime.workingTime * 60);
    const hasReported = useHasReported();
    const isOutOfReach = useRobotNow('locale', (robot) => robot.isOutOfReach);
    // Stands below all the hooks, whose number and order must not change between renders. The
    // stores can be read before a report has come, but their values then say nothing of the robot.
    if (!hasReported) return NO_REPORT;
    const stateTitle = t(getRobotStateTranslationKey(state));
    // The last state stays on show, but levels, task and figures go back to unknown, since they
    // may have changed meanwhile.
    if (isOutOfReach) return { ...NO_REPORT, state, stateTitle };
    // batteryPercent goes before battery, and a 0 in it counts, as ?? passes over only null and
    // undefined.
    return {
      state,
      stateTitle,
      levels: {
        freshWater: chassis?.freshWater ?? 0,
        sewageWater: chassis?.sewageWater ?? 0,
        battery: chassis?.batteryPercent ?? chassis?.battery ?? 0,
      },
      task: title ? { title, isReclean } : undefined,
      progress: { cleanArea, percentage, workingTime },
    };
  },

  useLiveMap: useRobotMap,

  useCleanDevice() {
    const model = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotModel);
    const hasMopLevels = useFeatureFlag('DUST_MOP_VACUUM_PARAMS_SUPPORT');
    // With the cleaning device off the gear is "", whatever mode and intensity are still in the
    // store. Otherwise the two make up the id.
    const reported = useLocaleRobotStore(({ realtime }) =>
      realtime.cleanDeviceOpened
        ? createGearModeId(realtime.currentApplyMode, realtime.currentApplyCleanIntensity)
        : '',
    );
    return { modeOptions: useModeOptions(model, hasMopLevels), reported };
  },

  // The id is not used: the call goes to the connected robot. The check for stopClean also narrows
  // the command to the keys of ACTION_TYPES.
  send: (command, _, order) =>
    command === 'stopClean'
      ? quitTaskNoReturn({ autoReturn: false }, order)
      : taskAction({ type: ACTION_TYPES[command] }, order),

  MoreSheet: RobotMoreSheet,
};
