/*
 * Starts and steers the recording of maps and routes, and reports their progress over the socket.
 * The two requests gather their settings and leave the status to the command functions; the two
 * reports read the recordings back from the world for the robot that the client watches.
 */
import { randomUUID } from 'node:crypto';
import type { Family } from '../family';
import { commandMapRecording, commandRouteRecording, mapProgress, routeState } from '../recordings';
import { refuse } from '../wire';
import { reportedRecording } from '../world/map-recordings';
import type { User } from '../world/people';
import { routeRecordingOf } from '../world/route-recordings';
import { ofRobot } from './realtime';

export const recordings: Family<User> = {
  signedIn: {
    // `pillar` 1 wants a charging pile; `type` 2 extends a map.
    'POST /device/recordmap': ({ world, form }) => {
      const { id, status, name = '', floor = '', pillar, type, originMapId = '' } = form;
      const robot = world.robots.find((each) => each.id === id);
      // originMapId is passed only when a map is extended, so its presence tells the two cases
      // apart.
      return commandMapRecording(world, robot, status, {
        name,
        floor,
        identifyTriangle: pillar === '1',
        ...(type === '2' && { originMapId }),
      });
    },

    // The plan is there already, without a vertex.
    'POST /device/recordplan': ({ world, query }) => {
      const plan = world.plans.find(({ id }) => id === query.id);
      if (!plan) return refuse(400, 'No such plan');
      const robot = world.robots.find(({ id }) => id === query.robotId);
      const interval = Number(query.interval);
      // The plan's fields are spread first, so that planId and interval win over fields of the
      // same name.
      return commandRouteRecording(world, robot, query.status, {
        ...plan,
        planId: plan.id,
        interval,
      });
    },
  },
  reports: [
    {
      every: 1000,
      frame: ofRobot((robot, world) => {
        const recording = reportedRecording(world, robot.id);
        // Without a recording there is no frame in this round.
        if (!recording) return;
        // The time serves as a serial and replaces one that mapProgress might bring.
        const msg = JSON.stringify({ ...mapProgress(recording), serial: Date.now() });
        return { type: 'recordmaps', uuid: randomUUID(), robotid: robot.id, msg };
      }),
    },
    {
      every: 200,
      frame: ofRobot((robot, world) => {
        const recording = routeRecordingOf(world, robot.id);
        // A recording that is not fresh is passed over, just like a missing one.
        if (!recording?.isFresh) return;
        const msg = JSON.stringify(routeState(recording, world));
        return { type: 'planrecord', uuid: randomUUID(), robotid: robot.id, msg };
      }),
    },
  ],
};
