/*
 * Answers what the app asks about robots: the list a user may see, those that hold copies of maps,
 * the release of an emergency stop and whether a robot exists. The list goes through the user's
 * projects, then through the filters of the request, and is cut into pages last.
 */
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import type { User } from '../world/people';
import { MODELS, type Robot, resetStop, STATE } from '../world/robots';
import { pictureOf } from './pictures';

/**
 * Depends on who asks: the same robot is 1 for the user who holds it and 2 for the others.
 */
const row = (robot: Robot, user: User, origin: string) => ({
  deviceId: robot.id,
  deviceName: robot.name,
  deviceSN: robot.serial,
  deviceStatus: robot.state,
  deviceTSCode: MODELS[robot.model].typeCode,
  deviceTSName: MODELS[robot.model].typeName,
  avatar: pictureOf(robot.name, origin),
  /** 0 free, 1 the user's own, 2 someone else's. */
  useStatus: robot.userOpenid ? (robot.userOpenid === user.openid ? 1 : 2) : 0,
});

/** A filter of the list: null lets everything through. */
const fits = (filter: unknown, value: unknown) =>
  filter === null || filter === undefined || String(filter) === String(value);

export const robot: Family<User> = {
  signedIn: {
    'POST /robot/deviceList': ({ world, user, json, origin }) => {
      if (user.projectIds.length === 0) return refuse(513, 'You have not joined a project yet');
      const { pageNum = 1, pageSize = 20 } = json;
      const keyword = (json.keyword ?? '').toLowerCase();
      // Asked ids may be numbers, so they are compared as text. Asking can only narrow the list:
      // the first filter below holds it to the user's own projects whatever is named here.
      const projectIds: unknown[] = json.projectIds ?? user.projectIds;
      // The rows are built before the last filter because it compares what the app sees, such as
      // the type code and `useStatus`, and not the fields of the robot.
      const rows = world.robots
        .filter(({ projectId }) => user.projectIds.includes(projectId))
        .filter(({ projectId }) => projectIds.map(String).includes(projectId))
        .map((robot) => row(robot, user, origin))
        .filter(
          (r) =>
            fits(json.deviceOnlineStatus, r.deviceStatus === STATE.offline ? 0 : 1) &&
            fits(json.deviceTS, r.deviceTSCode) &&
            fits(json.useStatus, r.useStatus) &&
            [r.deviceTSName, r.deviceName].some((text) => text.toLowerCase().includes(keyword)),
        );
      // Pages count from 1: page 2 of 20 takes the rows from 20 up to 39. A page past the end is
      // an empty list, not a refusal.
      return ok({ list: rows.slice((pageNum - 1) * pageSize, pageNum * pageSize) });
    },
    // Every robot but the user's own keeps a copy of every map.
    'GET /robot/bakMapRobot': ({ world, user }) =>
      ok(
        world.robots
          .filter(({ userOpenid }) => userOpenid !== user.openid)
          .map(({ id, name, serial }) => ({
            robotId: id,
            robotName: name,
            robotBatch: serial,
          })),
      ),
    'POST /robot/emergencyStop': ({ world, json }) => {
      const robot = world.robots.find(({ id }) => id === json?.robotId);
      // `json` needs no `?` in the second test: without a body no robot is found, and the first
      // test already refuses.
      if (!robot || json.emergencyType !== 2) return refuse(400, 'No such robot or kind of stop');
      return resetStop(robot) ? ok() : refuse(400, 'Lock the wheels first');
    },
    'GET /robot/deviceStatus': ({ world, query }) =>
      world.robots.some(({ id }) => id === query.deviceId) ? ok() : refuse(400, 'No such robot'),
  },
};
