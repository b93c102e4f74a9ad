import { router } from 'expo-router';
import { cleanModeCurupdate, TaskActionType, taskActionApi } from '@/api/device';
import { createGearModeId, useModeOptions } from '@/components/clean-mode/gears';
import { useIsOutdated } from '@/components/remote-control/robot-link';
import { sendIfUsed, stopIfUsed } from '@/components/robot-commands/is-still-used';
import { getRobotStateTranslationKey, isKnownRobotState, taskStateOf } from '@/config/robot-states';
import { wordsOf } from '@/lib/values';
import { i18n, useAppTranslation } from '@/locales';
import { useAppStore, useRobotStore, useUserStore } from '@/stores';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { useRobotFeature, useRobotModel } from '@/stores/robot-store';
import { CloudMoreSheet } from './CloudMoreSheet';
import { readCloudProgress } from './cloud-progress';
import { NO_REPORT, type RealtimeMode } from './mode';
import { tellOutcome } from './outcome';
import { keepGear, LAST_WORD, stopOwnGear, useOwnGear } from './own-gear';
import { isStop } from './task-actions';
import { useCloudMap } from './use-cloud-map';
import { useSilence } from './use-silence';

const ACTION_TYPES = {
  startClean: TaskActionType.CONTINUE,
  pauseClean: TaskActionType.PAUSE,
  stopClean: TaskActionType.END,
  startCharge: TaskActionType.RECHARGE,
};

/** In the list of alarms and operations. */
const FAULT_ALARMS = 3;

/** Who commands which robot; without one of the two the user hears what is missing. */
function readAddress() {
  const { openid, token } = useUserStore.getState().getOpenidAndToken();
  const { robotInfo, lastRobot } = useRobotStore.getState();
  const id = robotInfo?.id;
  if (openid && token && id) return { openid, token, id };
  const noRobot = lastRobot ? 't_offline' : 't_please_select_device';
  showAppWarningToastV2(i18n.t(openid && token ? noRobot : 't_please_login_again'));
}

/** As the robot's reports have it; its map's answer may be older than a new name. */
const nameOf = ({ lastRobot, robotName }: ReturnType<typeof useRobotStore.getState>) =>
  lastRobot?.name || robotName;

/** Over the fleet server. */
export const cloudRealtime: RealtimeMode = {
  scope: 'cloud',
  useRobotName: () => useRobotStore(nameOf),
  useMapName: () => useRobotStore(({ robotMapName }) => robotMapName),
  useRobotState: () =>
    useRobotStore(({ robotInfo }) =>
      taskStateOf(robotInfo?.robotStatus, robotInfo?.haveTaskRunning === true),
    ),

  useSilence,

  useReport(watchedId) {
    const { t } = useAppTranslation();
    const robot = useRobotStore(({ robotInfo }) =>
      watchedId === undefined || robotInfo?.id === watchedId ? robotInfo : null,
    );
    const isOutdated = useIsOutdated();
    if (!robot || isOutdated) return NO_REPORT;
    const state = robot.robotStatus ?? 0;
    const { isReclean, ...progress } = readCloudProgress(robot.clean);
    const isRunning = robot.haveTaskRunning === true;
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

  /** The server doesn't tell which gear is at work: only the one put to work here is known. */
  useCleanDevice() {
    const robotId = useRobotStore(({ robotInfo }) => robotInfo?.id);
    const model = useRobotModel();
    const hasMopLevels = useRobotFeature('dustMopVacuumParamsSupport');
    const own = useOwnGear(({ cloud }) => cloud);
    return {
      modeOptions: useModeOptions(model, hasMopLevels),
      gear: own?.isCertain && own.robotId === robotId ? createGearModeId(own.mode, own.level) : '',
      async turn(mode, level, isOn) {
        const address = readAddress();
        if (!address) return;
        const request = { ...address, type: mode, strong: level, status: isOn ? 1 : 0 } as const;
        const sendTo = isOn ? sendIfUsed : stopIfUsed;
        const isDone = await tellOutcome(sendTo(address.id, () => cleanModeCurupdate(request)));
        keepGear('cloud', { robotId: address.id, mode, level }, isOn, isDone);
      },
    };
  },

  stopOwnGear() {
    const { usedRobotId, lastRobot } = useRobotStore.getState();
    // Whoever has taken the robot a moment ago doesn't know what turns.
    const robotId = usedRobotId || (lastRobot?.id ?? '');
    return stopOwnGear('cloud', robotId, ({ robotId: id, mode, level }) =>
      cleanModeCurupdate({ id, type: mode, strong: level, status: 0 }, LAST_WORD),
    );
  },

  isTaskRunning: () => useRobotStore.getState().lastRobot?.haveTaskRunning === true,

  prepare(command) {
    const address = readAddress();
    if (!address) return;
    const request = { ...address, type: ACTION_TYPES[command] };
    const sendTo = isStop(command) ? stopIfUsed : sendIfUsed;
    return (signal) => tellOutcome(sendTo(address.id, () => taskActionApi(request, { signal })));
  },

  openAlarms(watched) {
    const store = useRobotStore.getState();
    const device = watched ?? { id: store.robotInfo?.id, name: nameOf(store) };
    if (!device.id) return;
    useAppStore.getState().setAlarmOperation({ device, type: FAULT_ALARMS });
    router.push('/alarm-operation-list');
  },

  MoreSheet: CloudMoreSheet,
};
