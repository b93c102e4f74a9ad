import type { Arrival, Fate } from './net';
import { note, tell } from './play';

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

/** What may become of any request. */
export const FATES = {
  refused: { says: { code: 400, message: 'Not now', data: null } },
  'lost before': { lost: 'before' },
  'lost after': { lost: 'after' },
  slow: { takes: 4000 },
} satisfies Record<string, Fate>;
/** What may be read in the place of a list. */
export const ANSWERS = {
  null: () => null,
  empty: (data) => (Array.isArray(data) ? [] : data),
  bare,
} satisfies Record<string, (data: Any, nth: number) => Any>;

/**
 * Comes with the next request, or with the next one that reads or writes. `after`: so many reads go well
 * before.
 */
export type Trouble =
  | { trouble: keyof typeof FATES; at?: 'read' | 'write' }
  | { answer: keyof typeof ANSWERS; after?: number; nth?: number };

const REQUESTS = {
  read: /^(GET \/map\/(shapes?|mapPoint|points|planDetail|virtualWall|mapDetail)|POST \/maps\/plan\/list|POST \/clean\/list|GET \/task\/(task|taskDetail)|GET \/params\/robot|GET \/robot\/param)$/,
  write:
    /^((POST|DELETE) \/map\/(shapes?|mapPoint|point|structuredPoint|virtualWall|modify)|POST \/maps\/plan\/point\/updateall|POST \/clean\/update|POST \/task\/(task|setTask)|PUT \/params\/robot.*|PUT \/robot\/param)$/,
};
function fits(trouble: Trouble, request: string) {
  const at = 'answer' in trouble ? 'read' : trouble.at;
  return at ? REQUESTS[at].test(request) : !request.endsWith('.png');
}

/** What a robot has left to do of a job: the app hands it on, and a new job can't have any. */
const withRest = (task: Any) => ({
  ...task,
  jobList: task.jobList.map((job: Any) => ({ ...job, remainingRegion: `of ${job.planId}` })),
});

/** Servers that answer well, but for the trouble that is due. `isLoose`: they list things in another order. */
export function meetTrouble(isLoose: boolean) {
  let due: Trouble | undefined;
  /** Since a lost answer: an odd list would then hide what the server has stored, and both at once are too rare. */
  let isUnsure = false;

  function take(request: string): Fate {
    if (!due || !fits(due, request)) return {};
    const trouble = due;
    if ('answer' in trouble && trouble.after) {
      due = { ...trouble, after: trouble.after - 1 };
      return {};
    }
    due = undefined;
    note(`      ${request}: ${tell(trouble)}`);
    if ('answer' in trouble) {
      const { answer, nth = 0 } = trouble;
      return isUnsure ? FATES.refused : { alter: (data) => ANSWERS[answer](data, nth) };
    }
    isUnsure ||= trouble.trouble === 'lost after';
    return FATES[trouble.trouble];
  }

  return {
    expect(trouble: Trouble) {
      due = trouble;
    },
    settle() {
      isUnsure = false;
    },
    fateOf({ method, path }: Arrival): Fate {
      const request = `${method} ${path}`;
      const { alter = (data) => data, ...fate } = take(request);
      return {
        ...fate,
        alter(data) {
          const read: Any = alter(data);
          if (read?.jobList && path === '/task/taskDetail') return withRest(read);
          const isTurned = isLoose && Array.isArray(read) && REQUESTS.read.test(request);
          return isTurned ? read.toReversed() : read;
        },
      };
    },
  };
}
