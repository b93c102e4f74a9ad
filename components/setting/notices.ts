import type { MessageConfig } from '@/api/user';

export type Notice = keyof MessageConfig;

export interface Notices {
  /** The newest that the server has told. */
  known: MessageConfig;
  /** The turn whose answer told it. */
  toldBy: number;
  /** Turns without an answer so far, oldest first. */
  open: { turn: number; notice: Notice; on: boolean }[];
}

/** Turns, and looks at the server, are numbered in their order; 0 is before all of them. */
export const BEGINNING = 0;

export const untold: Notices = {
  known: { exceptionAlert: true, operationLog: true },
  toldBy: BEGINNING,
  open: [],
};

/** Each switch stands as it was turned last, and as the server has it once that is answered. */
export const shownNotices = ({ known, open }: Notices): MessageConfig => ({
  ...known,
  ...Object.fromEntries(open.map(({ notice, on }) => [notice, on])),
});

export const turnNotice = (notices: Notices, turn: number, notice: Notice, on: boolean) => ({
  ...notices,
  open: [...notices.open, { turn, notice, on }],
});

/** Without `told` the turn has failed. What an overtaken answer tells is out of date. */
export function answerTurn(notices: Notices, turn: number, told?: MessageConfig): Notices {
  const open = notices.open.filter((other) => other.turn !== turn);
  return told && turn >= notices.toldBy
    ? { known: told, toldBy: turn, open }
    : { ...notices, open };
}
