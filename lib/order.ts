import type { RequestOptions } from './client';

declare const leave: unique symbol;

export type OrderOptions = Pick<RequestOptions, 'keepalive' | 'silent' | 'showBusinessError'>;

/**
 * The leave for one command to go out to a robot, with the options of its request. Only the room that
 * knows the robot gives it: see `command`.
 */
export interface Order extends OrderOptions {
  readonly [leave]: true;
  signal: AbortSignal;
  /** What only reads leaves its connection to it. */
  canWait: false;
}
