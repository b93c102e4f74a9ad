import { create } from 'zustand';
import { readStorageJson, writeStorageJson } from '@/stores/storage';
import { useLocaleRobotStore } from './robot-store';

const KEY = 'locale-switched-parts-storage';

/** So long the robot may go on reporting how a part was before, in ms. */
const PATIENCE = 5000;

/** What this phone has told a part last. */
interface Command {
  isOn: boolean;
  at: number;
  /** The robot's last one by then. */
  report: object | null;
  /** By now the robot's reports tell more. */
  isOver: boolean;
}

/** By the robot's serial number and the part's name. */
export const useSwitchedParts = create(() => ({ commands: {} as Record<string, Command> }));

const { getState, setState } = useSwitchedParts;

/** Each is a record of its own. */
const lastReport = () => useLocaleRobotStore.getState().realtime.chassisStatus;

/** Whether this phone has switched the part on. Of some parts the robot never reports that. */
export const wasSwitchedOn = (part: string) => getState().commands[part]?.isOn === true;

/**
 * Whether a part is on, of which the robot reports `reports`. A command counts until a later report
 * says the same, or for some seconds.
 */
export function isPartOn(part: string, reports: boolean): boolean {
  const report = lastReport();
  if (!report) return wasSwitchedOn(part);
  const command = getState().commands[part];
  if (!command || command.isOver) return reports;
  if (report === command.report) return command.isOn;
  command.isOver = reports === command.isOn || performance.now() - command.at >= PATIENCE;
  return command.isOver ? reports : command.isOn;
}

export function setPartOn(part: string, isOn: boolean) {
  const command = { isOn, at: performance.now(), report: lastReport(), isOver: false };
  setState(({ commands }) => ({ commands: { ...commands, [part]: command } }));
  writeStorageJson(KEY, Object.keys(getState().commands).filter(wasSwitchedOn));
}

/** What runs goes on when the app ends, and its user has to be able to stop it. */
async function hydrateSwitchedParts() {
  const stored = await readStorageJson<unknown>(KEY);
  const on = Array.isArray(stored) ? stored.map(String) : [];
  const former: Command = { isOn: true, at: 0, report: null, isOver: true };
  setState(({ commands }) => ({
    commands: { ...Object.fromEntries(on.map((part) => [part, { ...former }])), ...commands },
  }));
}

hydrateSwitchedParts();
