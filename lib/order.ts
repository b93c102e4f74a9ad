declare const leave: unique symbol;

/**
 * The leave for one command to go out to a robot, with the options of its request. Only the room that
 * knows the robot gives it: see `command`.
 */
export interface Order {
  readonly [leave]: true;
  signal: AbortSignal;
  /** What only reads leaves its connection to it. */
  canWait: false;
  /** Arrives even when the browser's page closes. */
  keepalive?: boolean;
  /** Whatever comes of it, the user hears nothing. */
  silent?: boolean;
  /** False: the caller shows a refusal itself. */
  showBusinessError?: boolean;
}
