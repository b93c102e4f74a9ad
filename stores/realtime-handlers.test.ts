/*
 * Sends cloud frames through the handler map and compares the stores and the emitted events with
 * what is expected. The stores are boiled down to one small summary, and each test starts from the
 * same robot, map and task, so a table row names only what its frame changes. The last two tests
 * work mostly on the robot store and check which of its values outlast an absence, another robot
 * or another map.
 */
import type { CloudSocketEnvelope } from '@/api/realtime';
import { useCloudLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import { cloudMessageHandlers } from './realtime-handlers';
import { useRobotStore } from './robot-store';
import { useTaskStatusStorage } from './task-status-store';

const robot = { id: '101', sn: 'XXXXXXXXX04XXXXXX' };

/**
 * Flattens three stores into plain values that toEqual can compare in one go. Without a sprite,
 * drawn stays undefined instead of becoming a list of undefined values.
 */
const known = () => {
  const { robotInfo, robotModel, realtime } = useRobotStore.getState();
  const { serial, speed, pose } = realtime;
  const { baseInfo } = useTaskStatusStorage.getState();
  const [sprite] = useCloudLiveOverlayStore.getState().robots;
  return {
    robot: robotInfo?.id,
    state: robotInfo?.robotStatus,
    robotModel,
    motion: [serial, speed, pose.x, pose.y, pose.angle],
    task: [baseInfo.taskId, baseInfo.name],
    drawn: sprite && [sprite.id, sprite.mapId, sprite.x, sprite.y, sprite.angle],
  };
};

/**
 * What known() gives right after beforeEach. The state is undefined because the robot set there
 * has no robotStatus.
 */
const before = {
  robot: '101',
  state: undefined,
  robotModel: 'R9Arov',
  motion: ['', 0, 0, 0, 0],
  task: ['T1', 'Round'],
  drawn: undefined,
};

// The stores live as long as the module, so each test has to empty them first. The map is set
// after the robot, because a change of robot drops the map id.
beforeEach(() => {
  useRobotStore.getState().clearRobot();
  useTaskStatusStorage.getState().resetTaskStatus();
  useCloudLiveOverlayStore.getState().clear();
  useRobotStore.getState().SET_ROBOT_INFO(robot);
  useRobotStore.getState().SET_ROBOT_MAP_ID('M1');
  useTaskStatusStorage.getState().setTaskBaseInfo({ taskId: 'T1', name: 'Round' });
  useCloudLiveOverlayStore.getState().setVisible(true);
});

/** 1 m to the right, 2 m up, a quarter turn to the left. */
const position = (fields = {}) => ({
  type: 'device_position',
  msg: JSON.stringify({
    position: { x: 1, y: 2 },
    orientation: { x: 0, y: 0, z: Math.SQRT1_2, w: Math.SQRT1_2 },
    ...fields,
  }),
});
/**
 * A metre is 10 scene units and y points the other way, so 1 and 2 metres become 10 and -20. A
 * turn to the left is negative for the same reason, and closeTo allows for rounding in the angle.
 */
const pose = [10, -20, expect.closeTo(-Math.PI / 2)];

/** Stands for the frame itself among an event's arguments. */
const FRAME = 'the frame';

// A row without an event expects that nothing is emitted, and an empty change expects that all
// stores stay as they were.
test.each<[what: string, frame: CloudSocketEnvelope, change: object, event?: unknown[]]>([
  [
    'the robot moves, and on the map',
    position({ serial: 'S1', speed: 0.6 }),
    { motion: ['S1', 0.6, ...pose], drawn: ['S1', 'M1', ...pose] },
  ],
  [
    'a position without a name is the current robot',
    position(),
    { motion: ['101', 0, ...pose], drawn: ['101', 'M1', ...pose] },
  ],
  ['half a position is none', position({ orientation: { z: 0, w: 1 } }), {}],
  ['nor is any other text', { type: 'device_position', msg: 'no JSON' }, {}],
  [
    'a task changes in what the frame names',
    { type: 'devicestasktatus', name: 'Hall' },
    { task: ['T1', 'Hall'] },
    ['devicestasktatus', FRAME],
  ],
  [
    'the robot is replaced, its task goes on',
    { type: 'devicestatus', data: { id: '102', sn: 'XXXXXXXXX02XXXXXX', robotStatus: '10' } },
    { robot: '102', state: 10, robotModel: 'Z7Ozi' },
  ],
  [
    'unless it says that none runs',
    { type: 'devicestatus', data: { ...robot, haveTaskRunning: false } },
    { task: ['', ''] },
  ],
  ['a status without a record', { type: 'devicestatus' }, {}],
  ['a status that names no robot', { type: 'devicestatus', data: { robotStatus: '3' } }, {}],
  [
    'another user takes the robot',
    { type: 'has_use_device', name: 'Ann' },
    { robot: undefined, robotModel: 'Q7' },
    ['deviceLoginOut', FRAME],
  ],
  ['the robots are offline', { type: 'devicesoffline', uuid: '1' }, {}, ['devicesoffline']],
  ['relocalisation', { type: 'location_result', status: 2 }, {}, ['locationed', FRAME]],
  [
    'a corrected map',
    { type: 'map_retouching_result', uuid: '1', robotId: '101', content: 'Done' },
    {},
    ['mapRetouchingResult', { robotId: '101', content: 'Done' }],
  ],
  ['a sign-in elsewhere', { type: 'otherlogin' }, {}, ['otherlogin', FRAME]],
  ['a recorded route', { type: 'planrecord' }, {}, ['planrecord', FRAME]],
  ['a recorded map', { type: 'recordmaps' }, {}, ['recordmaps', FRAME]],
  ['its end', { type: 'recordmaps_result' }, {}, ['recordmaps_result', FRAME]],
])('%s', (_, frame, change, event = []) => {
  const emit = jest.fn();
  cloudMessageHandlers.get(frame.type)?.execute(frame, { emit, send: () => {} });
  // The change is laid over the starting values, so a side effect on any other value in the
  // summary fails the row too.
  expect(known()).toEqual({ ...before, ...change });
  // A row can't refer to its own frame inside its literal, so the marker is swapped for the real
  // frame here.
  const emitted = event.map((arg) => (arg === FRAME ? frame : arg));
  // Flattening turns the one call into its list of arguments, event name first. No call at all
  // gives an empty list, which matches the default.
  expect(emit.mock.calls.flat()).toEqual(emitted);
});

test('the robot is drawn only while the live map shows, and also after the clock was set back', () => {
  // Moves the robot to x metres and gives the x it is drawn at, in scene units, or undefined if it
  // isn't drawn.
  const move = (x: number) => {
    const frame = position({ position: { x, y: 0 } });
    cloudMessageHandlers.get(frame.type)?.execute(frame, { emit: () => {}, send: () => {} });
    return known().drawn?.[2];
  };
  useCloudLiveOverlayStore.getState().setVisible(false);
  expect(move(1)).toBeUndefined();
  useCloudLiveOverlayStore.getState().setVisible(true);
  expect(move(2)).toBe(20);
  // The clock now stands at 0, earlier than the time of the last sprite. The robot must still move
  // on from 20 to 30, so the order of positions can't hang on the time.
  jest.spyOn(Date, 'now').mockReturnValue(0);
  expect(move(3)).toBe(30);
  // Gives the clock back, as the mock would otherwise last into the following tests.
  jest.restoreAllMocks();
});

test("a robot's name, map and place outlast its absence, and go with another robot", () => {
  const { SET_ROBOT_INFO, SET_ROBOT_NAME, updateRobotMotion } = useRobotStore.getState();
  // Hides the outer helper on purpose of this test: only the name, the map and the serial of the
  // last motion matter here.
  const known = () => {
    const { robotName, robotMapId, realtime } = useRobotStore.getState();
    return [robotName, robotMapId, realtime.serial];
  };
  SET_ROBOT_NAME('Ann');
  // The frame names no serial, so the motion is stored under the robot's id, 101.
  const frame = position();
  cloudMessageHandlers.get(frame.type)?.execute(frame, { emit: () => {}, send: () => {} });
  // Null stands for an absence. The same id afterwards keeps everything, while id 102 below
  // empties all three values.
  SET_ROBOT_INFO(null);
  SET_ROBOT_INFO(robot);
  expect(known()).toEqual(['Ann', 'M1', '101']);
  SET_ROBOT_INFO(null);
  SET_ROBOT_INFO({ id: '102' });
  expect(known()).toEqual(['', '', '']);
  // The next one may tell its place first, and stand still from then on.
  updateRobotMotion({ serial: 'S3' });
  // The sn equals the serial of the motion that came first, so that motion belongs to the new
  // robot and stays.
  SET_ROBOT_INFO({ id: '103', sn: 'S3' });
  expect(known()).toEqual(['', '', 'S3']);
});

test('a robot that goes on on another map is known there, also before its live map shows', () => {
  const { SET_ROBOT_INFO, SET_ROBOT_MAP_ID, SET_ROBOT_MAP_NAME } = useRobotStore.getState();
  SET_ROBOT_MAP_NAME('Lobby');
  // Reports the same robot on the given map and gives the map id and name the store then holds.
  const mapAfter = (mapId: string) => {
    SET_ROBOT_INFO({ ...robot, mapId });
    const { robotMapId, robotMapName } = useRobotStore.getState();
    return [robotMapId, robotMapName];
  };
  expect(mapAfter('M1')).toEqual(['M1', 'Lobby']);
  // The name belonged to M1, so it is emptied together with the change to M2.
  expect(mapAfter('M2')).toEqual(['M2', '']);
  // A map that the user has chosen here is reported only a little later.
  SET_ROBOT_MAP_ID('M3');
  SET_ROBOT_MAP_NAME('Offices');
  // The list is evaluated from left to right: first a late report that still says M2, which must
  // not undo the choice, then one that confirms M3.
  expect([mapAfter('M2'), mapAfter('M3')]).toEqual(Array(2).fill(['M3', 'Offices']));
});
