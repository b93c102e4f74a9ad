/*
 * Assigns a handler to each type of cloud message. Some handlers change the robot, task or overlay
 * store, others pass the frame on as an event, and those that do both change the store first.
 * Positions take the longest way: the text is parsed and checked, turned into a scene pose, and
 * given to the robot store and then to the cloud overlay.
 */
import type { CloudRobotInfo } from '@/api/device';
import type { CloudMessageHandler, CloudSocketEnvelope } from '@/api/realtime';
import { quaternionToAngle } from '@/config/point-types';
import { areNumbers } from '@/lib/values';
import { metresToScene } from '@/src/skiav1/geometry/units';
import { getLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import { useRobotStore } from './robot-store';
import { useTaskStatusStorage } from './task-status-store';

interface DevicePositionPayload {
  /** Metres on the robot's map. */
  position: { x: number; y: number };
  orientation: { x: number; y: number; z: number; w: number };
  serial?: string;
  speed?: number;
}

function readPosition(msg: unknown): DevicePositionPayload | null {
  if (typeof msg !== 'string') return null;
  try {
    // The text "null" parses without an error, so the checks below reach into the payload with
    // optional chaining. A payload with any of the six numbers missing counts as no position.
    const payload = JSON.parse(msg);
    const valid =
      areNumbers(payload?.position, 'x', 'y') &&
      areNumbers(payload?.orientation, 'x', 'y', 'z', 'w');
    return valid ? payload : null;
  } catch {
    return null;
  }
}

/** Of the robot's positions: no clock, since the user may set that back. */
let version = 0;

function showPosition(frame: CloudSocketEnvelope) {
  const payload = readPosition(frame.msg);
  if (!payload) return;
  const robot = useRobotStore.getState();
  // A frame without a serial is taken to be from the current robot. An empty serial is not
  // replaced, and the next line drops the frame.
  const serial = payload.serial ?? robot.robotInfo?.id ?? robot.robotId;
  if (!serial) return;

  const pose = {
    ...metresToScene(payload.position),
    angle: quaternionToAngle(payload.orientation),
  };
  // A missing speed is stored as 0.
  robot.updateRobotMotion({ serial, speed: payload.speed || 0, pose });

  // The map's id comes from the robot read before the motion update, with mapId as the fallback
  // for an empty robotMapId. The version grows by one with each report, so a later position has
  // the higher number even if Date.now() falls.
  getLiveOverlayStore('cloud')
    .getState()
    .reportRobot({
      id: serial,
      mapId: robot.robotMapId || robot.mapId,
      ...pose,
      visible: true,
      imageKey: 'cleaner',
      version: ++version,
      updatedAt: Date.now(),
    });
}

function replaceRobot({ data }: CloudSocketEnvelope) {
  // Without an id the frame names no robot, and the current one stays.
  if (!data?.id) return;
  useRobotStore.getState().SET_ROBOT_INFO(data as CloudRobotInfo);
  const task = useTaskStatusStorage.getState();
  // Only an explicit false ends the task. A frame that leaves the flag out says nothing about it,
  // so the task outlasts a change of robot.
  if (data.haveTaskRunning === false && task.baseInfo.taskId) task.resetTaskStatus();
}

/**
 * Makes a handler that emits the whole frame under the given event name and touches no store.
 */
const passOn = (event: string): CloudMessageHandler => ({
  execute: (frame, { emit }) => emit(event, frame),
});

export const cloudMessageHandlers = new Map<string, CloudMessageHandler>([
  ['device_position', { execute: showPosition }],
  [
    'devicestasktatus',
    {
      execute(frame, { emit }) {
        // The frame serves as the patch: one with only a name of "Hall" renames the task and
        // leaves its id T1.
        useTaskStatusStorage.getState().setTaskBaseInfo(frame);
        emit('devicestasktatus', frame);
      },
    },
  ],
  ['devicesoffline', { execute: (_, { emit }) => emit('devicesoffline') }],
  ['devicestatus', { execute: replaceRobot }],
  [
    'has_use_device',
    {
      execute(frame, { emit }) {
        // Comes before the event, so listeners find the robot already gone.
        useRobotStore.getState().loseRobot();
        emit('deviceLoginOut', frame);
      },
    },
  ],
  ['location_result', passOn('locationed')],
  [
    'map_retouching_result',
    {
      // Listeners get the robot's id and the content only, not the whole frame.
      execute: ({ robotId, content }, { emit }) =>
        emit('mapRetouchingResult', { robotId, content }),
    },
  ],
  ['otherlogin', passOn('otherlogin')],
  ['planrecord', passOn('planrecord')],
  ['recordmaps', passOn('recordmaps')],
  ['recordmaps_result', passOn('recordmaps_result')],
  [
    'switch_map',
    {
      execute(frame, context) {
        console.log('[ws] switch_map', frame, context);
        context.emit('switch_map', frame);
      },
    },
  ],
]);
