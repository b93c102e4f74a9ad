import { TaskActionType } from '@/api/device';
import { applyRobotParam, closeRobotCleanDevice } from '@/api-locale/robot';
import { quitTaskNoReturn, taskAction } from '@/api-locale/task';
import { createGearModeId, useModeOptions } from '@/components/clean-mode/gears';
import { robotLinks } from '@/components/remote-control/robot-link';
import {
  getRobotStateTranslationKey,
  ROBOT_MODULE_TYPES,
  ROBOT_STATE_CODE,
  taskStateOf,
} from '@/config/robot-states';
import { useAppTranslation } from '@/locales';
import {
  useFeatureFlag,
  useHasReported,
  useLocaleRobotStore,
  useTaskStatusStorage,
} from '@/stores/locale';
import { readNumber } from '@/stores/locale/readers';
import type { LocalRobotState } from '@/stores/locale/robot-store';
import { NO_REPORT, type RealtimeMode } from './mode';
import { tellOutcome } from './outcome';
import { keepGear, LAST_WORD, stopOwnGear } from './own-gear';
import { RobotMoreSheet } from './RobotMoreSheet';
import { useRobotMap } from './use-robot-map';

const ACTION_TYPES = {
  startClean: TaskActionType.CONTINUE,
  pauseClean: TaskActionType.PAUSE,
  startCharge: TaskActionType.RECHARGE,
};

/** What the robot has reported last. "Offline" is only what the app says of one that is out of reach. */
const reportedState = ({ rawRealtime }: LocalRobotState['meta']) =>
  readNumber(rawRealtime ?? {}, 'robotState') || undefined;

const serialOfRobot = () => useLocaleRobotStore.getState().baseInfo.robotBatch;

const requestOf = ({ mode, level }: { mode: number; level: number }) => ({
  moduleType: ROBOT_MODULE_TYPES.CHASSIS_CONTROL,
  modeType: mode,
  cleanIntensityType: level,
});

/** On the robot's own network. */
export const robotRealtime: RealtimeMode = {
  scope: 'locale',
  useRobotName: () => useLocaleRobotStore(({ baseInfo }) => baseInfo.robotName),
  useMapName: () => useLocaleRobotStore(({ baseInfo }) => baseInfo.robotMapName),
  useRobotState: () =>
    useLocaleRobotStore(({ realtime, meta }) =>
      taskStateOf(realtime.robotState || reportedState(meta), realtime.haveTaskRunning),
    ),
  // Nobody takes a robot on its own network.
  useSilence() {},

  useReport() {
    const { t } = useAppTranslation();
    const state = useLocaleRobotStore(({ realtime }) => realtime.robotState);
    const chassis = useLocaleRobotStore(({ realtime }) => realtime.chassisStatus);
    const title = useTaskStatusStorage(
      ({ realtime }) => realtime.taskCode.trim() || realtime.taskId.trim(),
    );
    const isReclean = useTaskStatusStorage(({ realtime }) => realtime.additionalTask);
    const cleanArea = useTaskStatusStorage(({ realtime }) => realtime.cleanArea);
    const percentage = useTaskStatusStorage(({ realtime }) => realtime.percentage);
    const workingTime = useTaskStatusStorage(({ realtime }) => realtime.workingTime * 60);
    const hasReported = useHasReported();
    const isOutOfReach = robotLinks.locale.useHalt() === ROBOT_STATE_CODE.ERROR;
    if (!hasReported) return NO_REPORT;
    const stateTitle = t(getRobotStateTranslationKey(state));
    if (isOutOfReach) return { ...NO_REPORT, state, stateTitle };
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
    const gear = useLocaleRobotStore(({ realtime }) =>
      realtime.cleanDeviceOpened
        ? createGearModeId(realtime.currentApplyMode, realtime.currentApplyCleanIntensity)
        : '',
    );
    return {
      modeOptions: useModeOptions(model, hasMopLevels),
      gear,
      async turn(mode, level, isOn) {
        const send = isOn ? applyRobotParam : closeRobotCleanDevice;
        // The robot reports the new gear itself.
        const isDone = await tellOutcome(send(requestOf({ mode, level })), (done) => done === true);
        keepGear('locale', { robotId: serialOfRobot(), mode, level }, isOn, isDone);
      },
    };
  },

  stopOwnGear: () =>
    stopOwnGear('locale', serialOfRobot(), (gear) =>
      closeRobotCleanDevice(requestOf(gear), LAST_WORD),
    ),

  isTaskRunning: () => useLocaleRobotStore.getState().realtime.haveTaskRunning,

  prepare: (command) => (signal) =>
    tellOutcome(
      command === 'stopClean'
        ? quitTaskNoReturn({ autoReturn: false }, { signal })
        : taskAction({ type: ACTION_TYPES[command] }, { signal }),
    ),

  MoreSheet: RobotMoreSheet,
};
