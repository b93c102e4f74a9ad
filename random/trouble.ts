import type { Arrival, Fate } from './net';
import { note } from './play';

/* What a save meets on its way: answers that are refused, lost, slow or odd. */

// biome-ignore lint/suspicious/noExplicitAny: the servers' records
type Any = any;

/** Without its corners, whatever its list is called. */
function bare(data: Any, nth: number): Any {
  if (!Array.isArray(data)) return data && 'points' in data ? { ...data, points: null } : data;
  const item = data[nth % data.length];
  const less = { ...item, points: null, ...(item?.position && { position: null }) };
  return data.map((each) => (each === item ? less : each));
}

export const TROUBLES = {
  refused: () => ({ says: { code: 400, message: 'Not now', data: null } }),
  'lost before': () => ({ lost: 'before' }),
  'lost after': () => ({ lost: 'after' }),
  slow: () => ({ takes: 4000 }),
} satisfies Record<string, () => Fate>;
/** Of what the app reads. */
export const ODD_ANSWERS = {
  null: () => null,
  empty: (data) => (Array.isArray(data) ? [] : data),
  bare,
} satisfies Record<string, (data: Any, nth: number) => Any>;

export interface Trouble {
  trouble: keyof typeof TROUBLES | keyof typeof ODD_ANSWERS;
  /** The next one. */
  at: 'read' | 'write' | 'request';
  nth?: number;
}

const REQUESTS = {
  read: /^(GET \/map\/(shapes?|mapPoint|points|planDetail|virtualWall|mapDetail)|POST \/maps\/plan\/list|POST \/clean\/list|GET \/task\/(task|taskDetail)|GET \/params\/robot|GET \/robot\/param)$/,
  write:
    /^((POST|DELETE) \/map\/(shapes?|mapPoint|point|structuredPoint|virtualWall|modify)|POST \/maps\/plan\/point\/updateall|POST \/clean\/update|POST \/task\/(task|setTask)|PUT \/params\/robot.*|PUT \/robot\/param)$/,
  request: /(?<!png)$/,
};

/** What a robot has left to do of a job: the app hands it on, and a new job can't have any. */
const withRest = (task: Any) => ({
  ...task,
  jobList: task?.jobList?.map((job: Any) => ({ ...job, remainingRegion: `of ${job.planId}` })),
});

/** Servers that answer well, but for the trouble that is due. `isLoose`: they list things in another order. */
export function meetTrouble(isLoose: boolean) {
  let due: Trouble | undefined;
  /** Since a lost answer: an odd list would then hide what the server has stored, and both at once are too rare. */
  let isUnsure = false;

  return {
    expect(trouble: Trouble) {
      due = trouble;
    },
    settle() {
      isUnsure = false;
    },
    fateOf({ method, path }: Arrival): Fate {
      const request = `${method} ${path}`;
      let fate: Fate = {};
      let alter = (data: Any) => data;
      if (due && REQUESTS[due.at].test(request)) {
        const { trouble, nth = 0 } = due;
        note(`      ${request}: ${trouble}`);
        if (trouble in TROUBLES) fate = TROUBLES[trouble as keyof typeof TROUBLES]();
        else if (isUnsure) fate = TROUBLES.refused();
        else alter = (data) => ODD_ANSWERS[trouble as keyof typeof ODD_ANSWERS](data, nth);
        isUnsure ||= trouble === 'lost after';
        due = undefined;
      }
      if (request === 'GET /task/taskDetail')
        return { ...fate, alter: (data) => withRest(alter(data)) };
      if (!isLoose || !REQUESTS.read.test(request)) return { ...fate, alter };
      const turn = (data: Any) => (Array.isArray(data) ? data.toReversed() : data);
      return { ...fate, alter: (data) => turn(alter(data)) };
    },
  };
}
