import type { Family } from '../family';
import { ok } from '../wire';
import type { World } from '../world';
import type { Notice } from '../world/notices';
import type { User } from '../world/people';

const HOUR = 3_600_000;
/** How far back each time range of a log reaches. */
const RANGES: Record<string, number> = { '1': 3 * HOUR, '2': 24 * HOUR, '3': 7 * 24 * HOUR };

const TITLES = { 2: 'Operation log', 3: 'Fault alarm' };

const noticesOf = (world: World, user: User, category: number) => {
  const robotIds = world.robots
    .filter((robot) => user.projectIds.includes(robot.projectId))
    .map((robot) => robot.id);
  return world.notices.filter((n) => n.category === category && robotIds.includes(n.robotId));
};

const summary = (notices: Notice[]) => ({
  msg: notices[0]?.msg ?? '',
  timestamp: notices[0]?.timestamp,
  unreads: notices.filter((notice) => !notice.read).length,
});

const log =
  (category: number): NonNullable<Family<User>['signedIn']>[string] =>
  ({ world, user, form }) => {
    const size = Number(form.pageSize);
    const start = (Number(form.page) - 1) * size;
    const since = Date.now() - (RANGES[form.type ?? ''] ?? Number.POSITIVE_INFINITY);
    return ok(
      noticesOf(world, user, category)
        .filter((notice) => notice.robotId === form.id && notice.timestamp >= since)
        .slice(start, start + size)
        .map(({ msg, timestamp }) => ({ msg, timestamp })),
    );
  };

export const message: Family<User> = {
  signedIn: {
    'POST /message/newlist': ({ world, user }) =>
      ok(
        ([2, 3] as const).map((type) => ({
          id: String(type),
          type,
          icon: '',
          title: TITLES[type],
          ...summary(noticesOf(world, user, type)),
        })),
      ),
    'POST /message/newdevicelist': ({ world, user, form }) => {
      const notices = noticesOf(world, user, Number(form.type));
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
        notice.read = true;
      }
      return ok();
    },
  },
};
