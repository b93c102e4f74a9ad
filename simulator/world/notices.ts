import type { Part } from './part';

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
};
