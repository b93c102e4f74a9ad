/*
 * Keeps the notices of robots and shows them to users. Entries come in through raise, which puts
 * the newest first and sends a frame to the connected clients who want it. The handlers read the
 * same list back, narrowed to robots in the user's projects, as summaries by category or by robot
 * and as paged logs. Whether a notice is read is stored on the notice itself.
 */
import { randomUUID } from 'node:crypto';
import type { Connection } from '../exchange';
import type { Family } from '../family';
import { ok } from '../wire';
import type { World } from '../world';
import { logOf, type Notice, pageOf } from '../world/notices';
import type { User } from '../world/people';
import { pictureOf } from './pictures';

const TITLES = { 2: 'Operation log', 3: 'Fault alarm' };

/**
 * Users and robots are linked through projects alone, so this filter decides what a user may see.
 */
const robotsOf = (world: World, user: User) =>
  world.robots.filter((robot) => user.projectIds.includes(robot.projectId));

const noticesOf = (world: World, user: User, category: number) => {
  const robotIds = robotsOf(world, user).map((robot) => robot.id);
  return world.notices.filter((n) => n.category === category && robotIds.includes(n.robotId));
};

/**
 * Relies on the newest notice being first, as raise leaves them. An empty list gives an empty msg,
 * no timestamp and 0 unread.
 */
const summary = (notices: Notice[]) => ({
  msg: notices[0]?.msg ?? '',
  timestamp: notices[0]?.timestamp,
  unreads: notices.filter((notice) => !notice.read).length,
});

/**
 * Makes the handler for one category, so that both log routes share one body.
 */
const log =
  (category: number): NonNullable<Family<User>['signedIn']>[string] =>
  ({ world, user, form }) => {
    // A robot outside the user's projects yields an empty log rather than a refusal.
    const isOfUser = robotsOf(world, user).some(({ id }) => id === form.id);
    const entries = isOfUser ? logOf(world, form.id, category, form.type) : [];
    return ok(
      pageOf(entries, form.page, form.pageSize).map(({ msg, timestamp }) => ({ msg, timestamp })),
    );
  };

export type News = Pick<Notice, 'robotId' | 'category' | 'msg'>;

/** Something happens to a robot: its log gets an entry, and those who want to hear of it are told. */
export function raise(world: World, clients: Connection[], { robotId, category, msg }: News) {
  const robot = world.robots.find(({ id }) => id === robotId);
  // Thrown before anything is stored or sent, so an unknown robot leaves no entry behind.
  if (!robot) throw new Error(`There is no robot ${robotId}`);
  // Put at the front, since summary takes the first notice as the latest.
  world.notices.unshift({ robotId, category, msg, timestamp: Date.now(), read: false });
  for (const { openid, send } of clients) {
    const user = world.users.find((user) => user.openid === openid);
    // Faults, category 3, and operations have a switch each in the user's settings. A client
    // without a known user gets undefined here and is passed over.
    const listens = category === 3 ? user?.notices.exceptionAlert : user?.notices.operationLog;
    if (!listens || !user?.projectIds.includes(robot.projectId)) continue;
    send({
      type: 'malfunction',
      uuid: randomUUID(),
      category,
      title: TITLES[category],
      msg,
      robotId,
      SN: robot.serial,
    });
  }
}

export const message: Family<User> = {
  signedIn: {
    'POST /message/newlist': ({ world, user, origin }) =>
      ok(
        ([2, 3] as const).map((type) => ({
          id: String(type),
          type,
          icon: pictureOf(TITLES[type], origin),
          title: TITLES[type],
          ...summary(noticesOf(world, user, type)),
        })),
      ),
    'POST /message/newdevicelist': ({ world, user, form }) => {
      const notices = noticesOf(world, user, Number(form.type));
      // The notices are already limited to the user's robots, so other robots get no timestamp and
      // drop out together with those that have nothing to tell.
      return ok(
        world.robots
          .map(({ id, name }) => ({
            device: { id, name },
            ...summary(notices.filter((notice) => notice.robotId === id)),
          }))
          .filter(({ timestamp }) => timestamp !== undefined),
      );
    },
    'POST /message/warnlog': log(3),
    'POST /message/operationlog': log(2),
    'PUT /notice/unread': ({ world, user }) => {
      for (const notice of [...noticesOf(world, user, 2), ...noticesOf(world, user, 3)]) {
        // noticesOf returns the stored objects, so this marks them read for other users of the
        // same project too.
        notice.read = true;
      }
      return ok();
    },
  },
};
