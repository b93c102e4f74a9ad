import type { Arrival } from './net';
import { GEARS, type Look } from './see';

/** What a robot can be told. */
export type Meaning =
  | 'pause'
  | 'end'
  | 'continue'
  | 'charge'
  | 'start'
  | 'remote on'
  | 'remote off'
  | 'gear on'
  | 'gear off'
  | 'joystick'
  | 'joystick stop';

export const isMotion = (meaning?: Meaning) =>
  ['continue', 'charge', 'start', 'gear on', 'joystick'].includes(meaning!);
const ACTIONS: Meaning[] = ['continue', 'pause', 'end', 'charge'];

/** What a request or frame tells a robot. */
export function meaningOf({ method, path, fields }: Arrival): Meaning | undefined {
  const { type, status, speed, angle } = fields;
  if (method === 'FRAME') {
    return speed === undefined ? undefined : speed || angle ? 'joystick' : 'joystick stop';
  }
  switch (path) {
    case '/device/taskaction':
    case '/task/action':
      return ACTIONS[type];
    case '/task/quit':
      return 'end';
    case '/device/switchnavmode':
    case '/robot/navigation':
      return Number(type) === 1 ? 'remote on' : 'remote off';
    case '/device/cleanmode/curupdate':
      return Number(status) === 1 ? 'gear on' : 'gear off';
    case '/robot/param':
      return method === 'POST' ? 'gear on' : undefined;
    case '/robot/closeCleanDevice':
      return 'gear off';
    case '/clean/default/start':
    case '/task/defaultTask':
    case '/task/planIssued':
      return 'start';
  }
}

/** By a user's finger. */
export interface Press {
  at: number;
  label: string;
  /** For how many ms he could read the button there. */
  read: number;
  isOn: boolean;
  /** He goes on pressing the spot. */
  isAgain: boolean;
  layer: Look['layer'];
  text: string;
}

/** What a press asks for. */
export function wishOf({ label, isOn, layer, text }: Press): Meaning | undefined {
  if (layer === 'alert') {
    if (label !== 'Confirm' || /Network connection/.test(text)) return;
    if (/^Return to Charge/.test(text)) return 'charge';
    // With the drive of somebody else, or with the running task.
    if (/remote control/.test(text)) return 'start';
    return /terminate|\bends?\b/i.test(text) ? 'end' : 'start';
  }
  if (GEARS.includes(label)) return isOn ? 'gear off' : 'gear on';
  switch (label) {
    case 'Pause task':
      return 'pause';
    case 'Continue task':
      return 'continue';
    case 'Return to Charge':
      return 'charge';
    case 'Remote control':
      return isOn ? 'remote off' : 'remote on';
  }
  if (label.startsWith('Start ')) return 'start';
}
