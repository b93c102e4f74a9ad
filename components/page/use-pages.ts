import { useLayoutEffect, useRef, useState } from 'react';
import { readFor } from '@/lib/client';
import { sentLength } from '@/lib/json';
import { logFailure } from '@/lib/log';
import { recordsOf } from '@/lib/values';
import { tellFailure } from './answers';
import { type Load, type LoadOptions, type LoadStatus, type Question, useLoad } from './use-load';

export const PAGE_SIZE = 20;

/** What `EndlessList` draws. `state` and `reload` are about its first page. */
export interface Pages<Item> extends LoadStatus {
  rows: readonly Item[];
  /** Whether more rows follow those that are there, and how their page stands. */
  next: 'more' | 'loading' | 'failed' | 'end';
  /** Asks for the next page, or once more for one that failed; else does nothing. */
  loadNext: () => void;
  /** Hears how far down the user has scrolled. */
  onScroll: (y: number) => void;
  keyOf?: (item: Item) => string;
}

interface PagesOptions<Item> extends Pick<LoadOptions<Item>, 'isHeld' | 'log'> {
  /** The first answer is all there is, however long. */
  isWhole?: boolean;
  /** Tells rows apart. One that has moved on to the next page meanwhile then shows only once. */
  keyOf?: (item: Item) => string;
}

interface Page<Item> {
  rows: Item[];
  next: Pages<Item>['next'];
  /** Tells the page that came last from any other. */
  mark: string;
}

/** With the pages after the first one. */
interface Further<Item> extends Page<Item> {
  first: Page<Item> | undefined;
  page: number;
}

/**
 * `useLoad` for a long list: `usePages((page) => dataOf(getLog({ id, page })), [id])`. Pages count
 * from 1; one of fewer rows than `PAGE_SIZE`, or of none, is the last, and so is one that comes
 * twice: some servers answer for a page too high with the last one. `request` gives the very list
 * that came: a copy no longer tells of rows that were null.
 *
 * A good answer for the first page, of the same list or of another one, ends those that followed the
 * former one: their late answers are dropped. It is loaded anew, unseen, when the user comes back to
 * the screen or to the app, unless he reads one of these: then he keeps his place.
 */
export function usePages<Item>(
  request: Question<(page: number, signal: AbortSignal) => Promise<Item[] | null | undefined>>,
  about: Parameters<typeof useLoad>[1],
  { isWhole, keyOf, isHeld = () => false, log = 'load failed' }: PagesOptions<Item> = {},
): Pages<Item> {
  const [held, setHeld] = useState<Further<Item>>();
  /** What is held, also before React has drawn it. */
  const latest = useRef(held);
  /** Of the further page that was asked for last. */
  const running = useRef<AbortController>(null);

  const ask =
    request &&
    (async (page: number, signal: AbortSignal): Promise<Page<Item>> => {
      const list = await request(page, signal);
      const isLast = isWhole || sentLength(list) < PAGE_SIZE;
      const rows = recordsOf(list);
      const mark = JSON.stringify(keyOf ? rows.map(keyOf) : rows);
      return { rows, next: isLast ? 'end' : 'more', mark };
    });
  const isAtTop = useRef(true);
  const isReadingOn = () => {
    const { page, next } = since(latest.current);
    return !isAtTop.current && (page > 1 || next === 'loading');
  };
  const askFirst = ask && ((signal: AbortSignal) => ask(1, signal));
  const { data: first, ...status }: Load<Page<Item>> = useLoad(askFirst, about, {
    isEmpty: ({ rows }) => rows.length === 0,
    onReturn: true,
    isHeld: () => isReadingOn() || isHeld(),
    log,
  });
  /** All that came after this first page; at the beginning that page alone. */
  const since = (further: Further<Item> | undefined): Further<Item> =>
    further && further.first === first
      ? further
      : { rows: [], next: 'end', mark: '', ...first, first, page: 1 };

  const hold = (next: Further<Item>) => {
    latest.current = next;
    setHeld(next);
  };

  // Before the list sees the new first page: being near its end, it asks for the next one at once.
  // biome-ignore lint/correctness/useExhaustiveDependencies: they belong to this first page
  useLayoutEffect(
    () => () => {
      running.current?.abort();
      // The same first page may come back.
      if (latest.current?.next === 'loading') hold({ ...latest.current, next: 'more' });
    },
    [first],
  );

  const loadNext = async () => {
    const before = since(latest.current);
    const { next, page } = before;
    if (!ask || !first || status.reloading || next === 'loading' || next === 'end') return;
    running.current = new AbortController();
    const { signal } = running.current;
    hold({ ...before, next: 'loading' });
    try {
      const answer = await readFor({ signal }, () => ask(page + 1, signal));
      if (signal.aborted) return;
      if (answer.mark === before.mark) return hold({ ...before, next: 'end' });
      const known = new Set(keyOf && before.rows.map(keyOf));
      const rows = answer.rows.filter((item) => !keyOf || !known.has(keyOf(item)));
      hold({ ...answer, first, rows: [...before.rows, ...rows], page: page + 1 });
    } catch (error) {
      if (signal.aborted) return;
      logFailure(log, error);
      tellFailure(error, 't_message_alert_load_failed');
      hold({ ...before, next: 'failed' });
    }
  };

  const onScroll = (y: number) => {
    isAtTop.current = y <= 0;
  };

  const { rows, next } = since(held);
  return { ...status, rows, next, loadNext, onScroll, keyOf };
}
