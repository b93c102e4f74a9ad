/*
 * Builds the messages with which a robot reports its place and state, in the format of the fleet
 * or of the robot itself, and pushes them through the simulator. Callers pass a rising number,
 * which makes each report differ.
 */
import { robotRecord } from '../simulator/fleet/device';
import type { App } from './app';

/**
 * This quaternion means no rotation, so only x changes.
 */
const pose = (x: number) => ({ position: { x, y: 1 }, orientation: { x: 0, y: 0, z: 0, w: 1 } });

/** Frames of the robot of "demo": it has moved, and used water. */
export const reportsOf = (app: App) => ({
  fleet(i: number, haveTaskRunning = false) {
    const { push, world } = app.simulators;
    const data = { ...robotRecord(world.robots[0]!, world), freshWater: i, haveTaskRunning };
    push('fleet', { type: 'device_position', msg: JSON.stringify(pose(i)) });
    push('fleet', { type: 'devicestatus', data });
  },
  robot(i: number, haveTaskRunning = false) {
    const { push } = app.simulators;
    const content = { robotState: 1, haveTaskRunning, chassisStatus: { freshWater: i } };
    push('robot', { type: 'ROBOT_GESTURE', content: { serial: 'S1', ...pose(i) } });
    push('robot', { type: 'ROBOT', content });
  },
});
