/*
 * Builds the frames that tell a connected client about the robot: its pose, state and task, the
 * correction of a map, and the base station. The builders read `world` afresh at each call, so a
 * change made by a request shows up in the next frame. `realtime` sorts them by occasion: `greets`
 * holds the language, `reports` pairs a builder with its interval, and `frames` answers a
 * heartbeat. Two of the builders are exported, so other code can send them at once.
 */
import type { Family } from '../family';
import { mapImagePath } from '../map-image';
import type { World } from '../world';
import { gearOf } from '../world/cleaning';
import { correctionOf, correctionStatus } from '../world/corrections';
import { itself, type RobotUser } from '../world/local-robot';
import { reportedRecording } from '../world/map-recordings';
import { findMap } from '../world/maps';
import { isOnWlan } from '../world/networks';
import { runningPlan, taskName } from '../world/plans';
import { poseOf, type Robot, STATE, TASK_SECONDS, taskIdOf } from '../world/robots';
import { chassisParts } from '../world/self-check';

/** A frame about the robot itself. */
const about = (type: string, tell: (robot: Robot, world: World) => object) => (world: World) => ({
  type,
  content: tell(itself(world), world),
});

/** The robot's language, as it tells whoever connects, and whoever is there when it changes. */
export const advancedSettings = about('ADVANCED_SETTINGS', ({ serial }, { robotLanguage }) => ({
  serial,
  currentLanguage: robotLanguage,
}));

/** How far the correction of a map is; `image` paths are below the robot's address. */
export const retouching = about('MAP_RETOUCHING', ({ id }, world) => {
  // May find nothing. The frame can still be built then, with progress 0 and an empty `mapId`.
  const correction = correctionOf(world, id);
  const map = findMap(world, correction?.mapId);
  // Called for the original image each time, and for the corrected one only at 100 percent. The
  // origin goes out as an [x, y] pair.
  const image = (isResult: boolean) =>
    map && { mapUrl: mapImagePath(map, isResult), origin: [map.origin.x, map.origin.y] };
  // Below 100 percent the `&&` at the end gives false, and spreading false adds no field, so
  // `retouchedMapConfig` is absent rather than empty.
  return {
    mapRetouchingStatus: correctionStatus(correction),
    refineProgress: correction?.percent ?? 0,
    mapId: correction?.mapId ?? '',
    originalMapConfig: image(false),
    ...(correction?.percent === 100 && { retouchedMapConfig: image(true) }),
  };
});

/**
 * Joins the robot's own fields with those of the world. Some values only tell whether something
 * exists: a task runs while `taskSeconds` is set, even at 0, and a recording or correction counts
 * while its lookup finds one. With no gear on, mode and intensity are both 0. `chassisParts` is
 * spread last in its block, so its values win over a field of the same name above it.
 */
const status = (robot: Robot, world: World) => ({
  serial: robot.serial,
  robotState: robot.state,
  chassisStatus: {
    batteryPercent: robot.battery,
    charging: robot.state === STATE.charging,
    freshWater: robot.freshWater,
    sewageWater: robot.sewageWater,
    emergencyStop: robot.state === STATE.emergencyStop,
    emergencyStopManual: robot.isPushed,
    enableManualPush: robot.isPushed,
    ...chassisParts(world, robot),
  },
  navStatus: robot.steering ? 1 : 2,
  networkStatus: world.hasInternet,
  robotConnected: true,
  localization: !robot.isLost,
  haveTaskRunning: robot.taskSeconds !== undefined,
  mapRecording: reportedRecording(world, robot.id) !== undefined,
  mapRetouching: correctionOf(world, robot.id) !== undefined,
  cleanDeviceOpened: gearOf(robot) !== null,
  currentApplyMode: gearOf(robot)?.mode ?? 0,
  currentApplyCleanIntensity: gearOf(robot)?.level ?? 0,
  wifiStatusVo: {
    linkInternet: world.hasInternet,
    wifiStatus: world.wlan.on,
    connectedStatus: isOnWlan(world) ? '1' : '0',
    signalLevel: 3,
    signal4g: 0,
  },
  featureFlag: robot.featureFlag,
});

/**
 * Works out progress from the seconds spent on the task. After 95 seconds `workingTime` is 1, and
 * `cleanArea` is 285 / 10 = 28.5: rounding before the division keeps one decimal. A third of
 * TASK_SECONDS shows as 33 percent, since the share is rounded down.
 */
const task = (robot: Robot, world: World) => {
  const { serial, taskSeconds } = robot;
  // Compared with undefined because 0 is a task that has just begun. Without a task the frame
  // still goes out, with an empty id.
  if (taskSeconds === undefined) return { taskId: '' };
  return {
    serial,
    taskId: taskIdOf(robot),
    taskCode: taskName(world, robot),
    planId: runningPlan(world, robot)?.id,
    taskStatus: robot.state === STATE.paused ? 2 : 1,
    percentage: Math.floor((taskSeconds / TASK_SECONDS) * 100),
    workingTime: Math.floor(taskSeconds / 60),
    cleanArea: Math.round(taskSeconds * 3) / 10,
    totalCircle: 1,
    currCircle: 1,
    additionalTask: false,
  };
};

/**
 * The pose has the shortest interval, 200 against 2000 for the state, so movement shows between
 * two state frames.
 */
export const realtime: Family<RobotUser> = {
  frames: { HEARTBEAT: () => ({ type: 'HEARTBEAT', msg: 'PONG' }) },
  greets: (world) => [advancedSettings(world)],
  reports: [
    {
      every: 200,
      frame: about('ROBOT_GESTURE', (robot, world) => ({
        serial: robot.serial,
        ...poseOf(world, robot),
      })),
    },
    { every: 2000, frame: about('ROBOT', status) },
    {
      every: 1000,
      // Gives no frame while there is no correction, so `retouching` is built only during one.
      frame: (world) => correctionOf(world, itself(world).id) && retouching(world),
    },
    { every: 2000, frame: about('TASK_STATUS', task) },
    {
      every: 2000,
      frame: about('BASE_STATION_STATUS', (_, { motors, station }) => ({
        bluetoothConnect: station.bluetoothConnect,
        addWater: false,
        sewageDischarge: station.sewageDischarge,
        businessStatus: 0,
        running: motors.has(9),
      })),
    },
    {
      every: 2000,
      frame: about('BASE_STATION_BUSINESS_STATUS', (_, { station }) => ({
        ...station,
        bluetoothStatus: station.bluetoothConnect ? 1 : 0,
        tankExistence: true,
        sewageFull: false,
        sewageEmpty: false,
        addWater: false,
      })),
    },
  ],
};
