import { parseTime } from '@/lib/parse-time';
import type { Family } from '../family';
import { ok } from '../wire';
import { itself, type RobotUser } from '../world/local-robot';
import { logOf, pageOf } from '../world/notices';

/** The robot's own log of a category, whose entries have their text in a field of this name. */
const log =
  (category: number, textField: string): NonNullable<Family<RobotUser>['signedIn']>[string] =>
  ({ world, query }) => {
    const entries = logOf(world, itself(world).id, category, query.period);
    return ok({
      total: entries.length,
      list: pageOf(entries, query.page, query.pageSize).map(({ msg, timestamp }) => ({
        [textField]: msg,
        occurTime: parseTime(timestamp),
      })),
    });
  };

export const logs: Family<RobotUser> = {
  signedIn: {
    'GET /robot/malfunction': log(3, 'detail'),
    'GET /robot/operateMessage': log(2, 'message'),
  },
};
