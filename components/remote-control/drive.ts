import { isStop, type RemoteControlCommand, STOP } from '@/components/robot/steering';

export interface DriveSettings {
  /** How far from the middle the knob asks for full speed, in px. */
  travelRadius: number;
  /** Of a full deflection forwards or backwards, and to a side. */
  maxSpeed: number;
  maxAngle: number;
  /** From one new command to the next, and from one repeat to the next. */
  throttleMs: number;
  sendCommand(command: RemoteControlCommand): void;
}

/** Turns a held knob into commands. There is one way to stop. */
export interface Drive {
  grab(): void;
  /** The knob's offset from the middle in px, to the right and down; does nothing unless grabbed. */
  move(x: number, y: number): void;
  /** Stops the robot at once; afterwards nothing is sent. */
  release(): void;
  /** The same, and tells a robot to stop that was told before: it may not have heard. */
  halt(): void;
}

type Timer = ReturnType<typeof setTimeout>;

const isSame = (one: RemoteControlCommand, other: RemoteControlCommand) =>
  Math.abs(one.speed - other.speed) < 0.001 && Math.abs(one.angle - other.angle) < 0.001;

interface Response {
  /** Deflections below it count as none. */
  deadZone: number;
  exponent: number;
  /** The least that a deflection outside of the dead zone gives. */
  floor: number;
}

const TURNING: Response = { deadZone: 0.12, exponent: 1.6, floor: 0 };
const DRIVING: Response = { deadZone: 0.08, exponent: 1.2, floor: 0.16 };
/** Takes the floor off again: backwards the robot sets off gently. */
const BACKWARDS_FROM = 0.18;

/** Offset and result are shares of the full ones, from -1 to 1. */
function respond(offset: number, { deadZone, exponent, floor }: Response) {
  const size = Math.min(Math.abs(offset), 1);
  if (size < deadZone) return 0;
  const share = ((size - deadZone) / (1 - deadZone)) ** exponent;
  return Math.sign(offset) * (floor + (1 - floor) * share);
}

const toThreeDecimals = (value: number) => Number(value.toFixed(3));

export function commandAt(
  x: number,
  y: number,
  {
    travelRadius,
    maxSpeed,
    maxAngle,
  }: Pick<DriveSettings, 'travelRadius' | 'maxSpeed' | 'maxAngle'>,
): RemoteControlCommand {
  const drive = respond(-y / travelRadius, DRIVING);
  const backwards = Math.max(0, (-drive - BACKWARDS_FROM) / (1 - BACKWARDS_FROM));
  return {
    speed: toThreeDecimals((drive > 0 ? drive : -backwards) * maxSpeed),
    angle: toThreeDecimals(respond(-x / travelRadius, TURNING) * maxAngle),
  };
}

/** The settings are read anew for each command. */
export function createDrive(settings: () => DriveSettings): Drive {
  let last = STOP;
  let sentAt = Number.NEGATIVE_INFINITY;
  let pending: { command: RemoteControlCommand; timer: Timer } | undefined;
  /** Runs as long as the knob is held. */
  let repeat: Timer | undefined;

  function send(command: RemoteControlCommand) {
    last = command;
    sentAt = performance.now();
    settings().sendCommand(command);
  }

  function dropPending() {
    clearTimeout(pending?.timer);
    pending = undefined;
  }

  function sendPending() {
    const command = pending?.command;
    pending = undefined;
    if (command && !isSame(command, last)) send(command);
  }

  /** Waits for nothing. */
  function stop() {
    dropPending();
    if (!isSame(last, STOP)) send(STOP);
  }

  function end() {
    clearInterval(repeat);
    repeat = undefined;
    dropPending();
  }

  return {
    grab() {
      repeat ??= setInterval(() => {
        if (!isSame(last, STOP)) send(last);
      }, settings().throttleMs);
    },

    move(x, y) {
      if (repeat === undefined) return;
      const command = commandAt(x, y, settings());
      if (isStop(command)) return stop();
      const wait = settings().throttleMs - (performance.now() - sentAt);
      if (pending && wait > 0 && !isSame(command, last)) {
        pending.command = command;
        return;
      }
      dropPending();
      if (isSame(command, last)) return;
      if (wait <= 0) send(command);
      else pending = { command, timer: setTimeout(sendPending, wait) };
    },

    release() {
      end();
      stop();
    },

    halt() {
      end();
      send(STOP);
    },
  };
}
