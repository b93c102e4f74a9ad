/*
 * Turns frames from the robot's local connection into store updates. Each handler checks that the
 * content has a usable shape, reads the fields it knows by type and hands them to the robot, base
 * station, task or overlay store. The position handler feeds two stores with one pose, so that the
 * robot's motion and its drawn sprite agree. A running task can be forgotten from two sides: by a
 * status frame whose running flag has dropped, and by a task frame without a task id.
 */
import type { LocalMessageHandler } from '@/api-locale/realtime';
import { quaternionToAngle } from '@/config/point-types';
import { areNumbers } from '@/lib/values';
import { metresToScene } from '@/src/skiav1/geometry/units';
import { useLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import { useBaseStation } from './base-station-store';
import {
  createRecordMessageHandler,
  extractNestedMessageRecord,
  fieldsBeside,
  isRecord,
  type RobotRecord,
  readBoolean,
  readNumber,
  readOptionalString,
  readRecord,
  readString,
} from './readers';
import { type LocalRobotRealtime, useLocaleRobotStore } from './robot-store';
import {
  clearTaskStatusLivePlanningScene,
  forgetTask,
  syncTaskStatusLivePlanningScene,
} from './running-plan';
import { TASK_FIELDS, useTaskStatusStorage } from './task-status-store';

/**
 * Gives a list in every case: a value that is not an array becomes an empty one, and entries that
 * isRecord rejects are left out. Callers can loop over the result without a check of their own.
 */
const recordsOf = (value: unknown) => (Array.isArray(value) ? value.filter(isRecord) : []);

/** The robot's own position comes in frames of its own. */
const readRealtime = (status: RobotRecord) => {
  // Both nested records are also fallbacks further down: networkStatus and localization are looked
  // up in them when the status itself has no such value. As ?? passes over only null and
  // undefined, a plain false at the top level wins over a nested true.
  const wifi = readRecord(status, 'wifiStatusVo');
  const modules = readRecord(status, 'robotModuleStatus');
  // Each key is present even if the frame lacks the field. KNOWN relies on that: it calls this
  // with an empty status and takes the keys, so a field added here becomes known there too. The
  // satisfies clause makes the compiler refuse a key that the robot store's realtime part does not
  // have.
  return {
    serial: readString(status, 'serial'),
    robotState: readNumber(status, 'robotState'),
    chassisStatus: readRecord(status, 'chassisStatus'),
    navStatus: readNumber(status, 'navStatus'),
    robotModuleStatus: modules,
    networkStatus:
      readBoolean(status, 'networkStatus') ??
      readBoolean(wifi ?? {}, ['linkInternet', 'wifiStatus']),
    robotConnected: readBoolean(status, 'robotConnected'),
    bluetoothStatus: readBoolean(status, 'bluetoothStatus'),
    sweepStatus: recordsOf(status.sweepStatus),
    mapRecording: readBoolean(status, 'mapRecording'),
    recordingMapName: readString(status, 'recordingMapName'),
    localization:
      readBoolean(status, 'localization') ?? readBoolean(modules ?? {}, 'localizationStatus'),
    gpsFixed: readBoolean(status, 'gpsFixed'),
    encounterObstruction: readBoolean(status, 'encounterObstruction'),
    localPlannerCode: readString(status, 'localPlannerCode'),
    currentApplyMode: readNumber(status, 'currentApplyMode'),
    currentApplyCleanIntensity: readNumber(status, 'currentApplyCleanIntensity'),
    haveTaskRunning: readBoolean(status, 'haveTaskRunning'),
    cleanDeviceOpened: readBoolean(status, 'cleanDeviceOpened'),
    lowBatteryThreshold: readNumber(status, 'lowBatteryThreshold'),
    highBatteryThreshold: readNumber(status, 'highBatteryThreshold'),
    timeZone: readString(status, 'timeZone'),
    wifiStatusVo: wifi,
    locked: readNumber(status, 'locked'),
    robotUpdateStatus: readNumber(status, 'robotUpdateStatus'),
    featureFlag: readNumber(status, 'featureFlag'),
    lineLaserData: readRecord(status, 'lineLaserData'),
    mapRetouching: readBoolean(status, 'mapRetouching'),
  } satisfies Partial<Record<keyof LocalRobotRealtime, unknown>>;
};

/** The base station has frames of its own. */
const KNOWN: ReadonlySet<string> = new Set([
  ...Object.keys(readRealtime({})),
  'baseStationStatus',
  'baseStationBusinessStatus',
]);

/**
 * Stores the status first and then looks for the end of a task by comparing the running flag
 * before and after.
 */
export const robotStatus = createRecordMessageHandler(
  ['robotRealtimeStatus', 'realtimeStatus', 'status'],
  (status) => {
    // The old values have to be taken before the update. Read afterwards, they would equal the new
    // ones and the end of a task would go unnoticed.
    const { realtime: before, updateRobotRealtime } = useLocaleRobotStore.getState();
    updateRobotRealtime({
      ...readRealtime(status),
      rawRealtime: status,
      extraRealtime: fieldsBeside(KNOWN, status),
    });
    // Asks the store again instead of the frame, so that the value the store has settled on
    // decides. Only a step from running to not running forgets the task; two idle frames in a row
    // do nothing.
    const { haveTaskRunning } = useLocaleRobotStore.getState().realtime;
    // Some robots report a task only as long as it runs.
    if (before.haveTaskRunning && !haveTaskRunning) forgetTask();
  },
);

/**
 * Drops a frame unless it names a robot and has a complete pose, so neither store ever gets half a
 * position.
 */
export const robotPosition: LocalMessageHandler = {
  execute({ content }) {
    if (!isRecord(content)) return;
    const { position, orientation, speed } = content;
    // The robotId steps in only for a serial that is null or undefined. An empty serial is not
    // replaced, and the next check drops the frame, as it does with an id that is a number.
    const id = content.serial ?? content.robotId;
    if (typeof id !== 'string' || !id) return;
    // On a flat map the turn follows from z and w alone, so x and y of the orientation are not
    // asked for.
    if (!areNumbers(position, 'x', 'y') || !areNumbers(orientation, 'z', 'w')) return;

    // Metres become scene units and the quaternion becomes one angle. One metre to the right and
    // two up, with a quarter turn to the left, give x 10, y -20 and an angle of -π/2.
    const pose = {
      ...metresToScene(position as { x: number; y: number }),
      angle: quaternionToAngle(orientation as { z: number; w: number }),
    };
    useLocaleRobotStore.getState().updateRobotMotion({ serial: id, speed: speed as number, pose });

    // The map is the one the robot store holds at this moment; it is not read from the frame.
    const mapId = useLocaleRobotStore.getState().baseInfo.robotMapId;
    const sprite = { visible: true, imageKey: 'cleaner', version: 1, updatedAt: Date.now() };
    useLiveOverlayStore.getState().reportRobot({ id, mapId, ...pose, ...sprite });
  },
};

/** "zh-cn" as "zh_CN". */
function normalizeLanguage(tag: string) {
  // Only the first two parts count, split at either separator. "EN" has no region and gives "en",
  // because the filter removes the missing part and no underscore is left at the end.
  const [language, region] = tag.split(/[-_]/);
  // A tag that starts with a separator has an empty first part. It keeps its letters as they are,
  // so "-cn" becomes "_cn".
  if (!language) return tag.replaceAll('-', '_');
  return [language.toLowerCase(), region?.toUpperCase()].filter(Boolean).join('_');
}

/**
 * Takes nothing but the language from the settings. The serial is stored beside it, so the
 * language stays tied to the robot that reported it.
 */
export const advancedSettings: LocalMessageHandler = {
  execute({ content }) {
    if (!isRecord(content)) return;
    const robotSerial = readOptionalString(content, 'serial');
    const language = readOptionalString(content, ['language', 'currentLanguage']);
    // Both are needed; with either one missing or empty, the stored pair is left alone.
    if (!robotSerial || !language) return;
    useLocaleRobotStore.getState().updateRobotRealtime({
      extraRealtime: { robotSerial, robotLanguage: normalizeLanguage(language) },
    });
  },
};

/**
 * Shares three field names with the business frame below but goes through a store update of its
 * own. The arrival time goes along with the values in both cases.
 */
export const baseStationStatus = createRecordMessageHandler(
  ['baseStationStatus', 'status', 'data'],
  (status, { receivedAt }) =>
    useBaseStation.getState().updateStatus(
      {
        bluetoothConnect: readBoolean(status, 'bluetoothConnect'),
        addWater: readBoolean(status, 'addWater'),
        sewageDischarge: readBoolean(status, 'sewageDischarge'),
        businessStatus: readNumber(status, 'businessStatus'),
        running: readBoolean(status, 'running'),
      },
      receivedAt,
    ),
);

/**
 * Here bluetoothStatus is read as a number, whereas the robot's own status has a boolean of the
 * same name.
 */
export const baseStationBusinessStatus = createRecordMessageHandler(
  ['baseStationBusinessStatus', 'businessStatus', 'status', 'data'],
  (status, { receivedAt }) =>
    useBaseStation.getState().updateBusinessStatus(
      {
        bluetoothConnect: readBoolean(status, 'bluetoothConnect'),
        sewageDischarge: readBoolean(status, 'sewageDischarge'),
        sewageFull: readBoolean(status, 'sewageFull'),
        addWater: readBoolean(status, 'addWater'),
        sewageEmpty: readBoolean(status, 'sewageEmpty'),
        tankExistence: readBoolean(status, 'tankExistence'),
        bluetoothStatus: readNumber(status, 'bluetoothStatus', 0),
        addWaterPump: readBoolean(status, 'addWaterPump'),
        addWaterValue: readBoolean(status, 'addWaterValue'),
        mainValve: readBoolean(status, 'mainValve'),
      },
      receivedAt,
    ),
);

/**
 * Tells three cases apart: no task record changes nothing, a record without a task id forgets the
 * task, and a record with one updates the store and then the planning scene.
 */
export const taskStatus: LocalMessageHandler = {
  execute({ content, receivedAt }) {
    const task = extractNestedMessageRecord(content, ['taskStatusInfo', 'taskStatusVo', 'status']);
    if (!task) return;
    // Compared with each empty form and not by truthiness, so a numeric 0 still passes as an id.
    if (task.taskId === undefined || task.taskId === null || task.taskId === '') {
      forgetTask();
      return;
    }
    const planId = readString(task, 'planId');
    // The route and the job list go in as they came: undefined keeps the stored value, while null
    // replaces it. The raw record is replaced with each frame, but the extra fields are merged
    // into the earlier ones.
    useTaskStatusStorage.getState().updateTaskStatus({
      serial: readString(task, 'serial'),
      taskId: readString(task, 'taskId'),
      taskCode: readString(task, 'taskCode'),
      issuedBy: readString(task, 'issuedBy'),
      planId,
      arrangeType: readNumber(task, 'arrangeType'),
      cleanMode: readNumber(task, 'cleanMode'),
      actualCleanMode: readNumber(task, 'actualCleanMode'),
      taskStatus: readNumber(task, 'taskStatus'),
      percentage: readNumber(task, 'percentage'),
      totalCircle: readNumber(task, 'totalCircle'),
      currCircle: readNumber(task, 'currCircle'),
      mileAge: readNumber(task, 'mileAge'),
      startTime: readString(task, 'startTime'),
      workingTime: readNumber(task, 'workingTime'),
      totalWorkingTime: readNumber(task, 'totalWorkingTime'),
      cleanArea: readNumber(task, 'cleanArea'),
      jobTrace: recordsOf(task.jobTrace),
      jobGlobalPlanRoute: task.jobGlobalPlanRoute,
      jobList: task.jobList,
      additionalTask: readBoolean(task, 'additionalTask'),
      rawTaskStatus: task,
      extraTaskStatus: fieldsBeside(TASK_FIELDS, task),
    });
    // Runs after the store update, so the task in the store is already this frame's. A task
    // without a plan has to clear the scene, since there is no plan id to sync it with.
    if (planId) syncTaskStatusLivePlanningScene(planId, receivedAt);
    else clearTaskStatusLivePlanningScene();
  },
};
