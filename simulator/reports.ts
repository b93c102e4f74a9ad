import type { Simulators } from '.';
import type { Side } from './exchange';
import { robotRecord } from './fleet/device';

interface Told {
  simulators: Simulators;
}

const pose = (x: number) => ({ position: { x, y: 1 }, orientation: { x: 0, y: 0, z: 0, w: 1 } });

/** What a frame changes can be seen only where one arrives. */
function send({ simulators }: Told, side: Side, frame: object) {
  if (simulators.push(side, frame) === 0) throw new Error(`the app does not listen to the ${side}`);
}

/** Frames of the robot of "demo": it has moved, and used water and its battery. */
export const reportsOf = (app: Told) => ({
  fleet(i: number, haveTaskRunning = false) {
    const { world } = app.simulators;
    const used = { freshWater: i, battery: 90 - i / 10 };
    const data = { ...robotRecord(world.robots[0]!, world), ...used, haveTaskRunning };
    send(app, 'fleet', { type: 'device_position', msg: JSON.stringify(pose(i)) });
    send(app, 'fleet', { type: 'devicestatus', data });
  },
  robot(i: number, haveTaskRunning = false) {
    const content = { robotState: 1, haveTaskRunning, chassisStatus: { freshWater: i } };
    const gesture = { serial: 'S1', speed: i / 5000, ...pose(i) };
    send(app, 'robot', { type: 'ROBOT_GESTURE', content: gesture });
    send(app, 'robot', { type: 'ROBOT', content });
  },
});
