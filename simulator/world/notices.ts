import type { Part, World } from './part';

export interface Notice {
  robotId: string;
  /** 2 operation log, 3 fault alarm. */
  category: 2 | 3;
  msg: string;
  /** Milliseconds. */
  timestamp: number;
  read: boolean;
}

interface Notices {
  /** The newest first. */
  notices: Notice[];
}

declare module './part' {
  interface World extends Notices {}
}

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

/** How far back each period of a log reaches. Any other one is the whole log. */
const PERIODS: Record<string, number> = { '1': 3 * HOUR, '2': 24 * HOUR, '3': 7 * 24 * HOUR };

const ALARMS = [
  'The sewage tank is full',
  'The side brush is stuck. Remove what is wound around it, then continue the task on the robot',
  'The robot cannot reach the area "Platform 2"',
];
const OPERATIONS = ['Task "Morning round" started', 'Task "Morning round" paused', 'Map changed'];

export const notices: Part<Notices> = {
  begin: () => ({
    notices: Array.from({ length: 48 }, (_, i) => ({
      robotId: ['101', '102', '103'][i % 3]!,
      category: i % 2 ? 3 : 2,
      msg: i % 2 ? 'The sewage tank is full' : 'Task "Morning round" started',
      timestamp: Date.now() - i * i * 7 * MINUTE,
      read: i > 5,
    })),
  }),
  scenes: {
    /** The robot of "demo" has 60 entries in each log, a dozen of them of the last day. */
    'long-logs': (world) => {
      world.notices = Array.from({ length: 120 }, (_, i) => ({
        robotId: '101',
        category: i % 2 ? 3 : 2,
        msg: (i % 2 ? ALARMS : OPERATIONS)[Math.floor(i / 2) % 3]!,
        timestamp: Date.now() - i * HOUR,
        read: i > 8,
      }));
    },
  },
};

/** What a robot's log holds of a period. */
export function logOf(world: World, robotId?: string, category?: number, period = '') {
  const since = Date.now() - (PERIODS[period] ?? Number.POSITIVE_INFINITY);
  return world.notices.filter(
    (notice) =>
      notice.robotId === robotId && notice.category === category && notice.timestamp >= since,
  );
}

/** One page of a list, by the numbers that a client sends. */
export function pageOf<Item>(list: Item[], page: unknown, pageSize: unknown): Item[] {
  const size = Number(pageSize);
  const start = (Number(page) - 1) * size;
  return list.slice(start, start + size);
}
