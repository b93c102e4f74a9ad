import { useCallback, useEffect, useRef, useState } from 'react';
import { dataOf, needsNoWord, Refusal, reasonOf } from '@/components/page/answers';
import { addressee, command } from '@/components/robot/command';
import { robotNow } from '@/components/robot/known';
import type { Scope } from '@/components/robot/links';
import type { ApiResponse } from '@/lib/client';
import { CanceledRequestError, TransportError } from '@/lib/http';
import { logFailure } from '@/lib/log';
import type { Order } from '@/lib/order';
import { i18n, type TextKey } from '@/locales';
import {
  showAppInfoToastV2,
  showAppSuccessToastV2,
  showAppWarningToastV2,
} from '@/stores/feedback/toasts';

/** What a mode tells the user of a request that failed: a `Refusal`, or an error without an answer. */
export type Endings = (error: unknown, request: 'read' | 'write') => void;

/**
 * Over the fleet server the client tells of refusals with a message, of missing answers and of the end
 * of the session. What is left is said here, except that a read which failed for another reason shows
 * on its page.
 */
export const cloudEndings: Endings = (error, request) => {
  if (needsNoWord(error) || (request === 'read' && !(error instanceof Refusal))) return;
  showAppWarningToastV2(reasonOf(error) || i18n.t('t_action_failed'));
};

/**
 * The robot's client tells of missing answers, and of most refusals in the robot's words. Where it keeps
 * silent, and after a read without an answer, the user hears here what failed. Whether a change without
 * an answer has failed nobody knows.
 */
export const robotEndings: Endings = (error, request) => {
  const isUnread = request === 'read' && error instanceof TransportError;
  if (needsNoWord(error) && !isUnread) return;
  showAppWarningToastV2(i18n.t(request === 'read' ? 't_failed_to_get_data' : 't_action_failed'), {
    description: i18n.t('t_common_try_again_later'),
  });
};

/** The same for a page that leaves to the client whatever that can tell. */
export const quietRobotEndings: Endings = (error, request) => {
  if (!needsNoWord(error)) robotEndings(error, request);
};

/** Shows the answer's message, or this text when that is empty. */
export interface ChangeToast {
  tone: 'info' | 'success';
  text: TextKey;
}

const TOASTS = { info: showAppInfoToastV2, success: showAppSuccessToastV2 };

export interface Changes {
  /**
   * Sends a change, unless one of this key runs, or the robot is no longer the user's, who then reads
   * that. True only after code 200: only then may a control show the new value. Never rejects.
   *
   * Without an answer the robot may have done it all the same: `readAgain` then asks for what the page
   * shows. The control is busy until that has ended.
   */
  change(
    key: string,
    send: (order: Order) => Promise<ApiResponse<unknown>>,
    toast?: ChangeToast,
    readAgain?: () => unknown,
  ): Promise<boolean>;
  isPending(key: string): boolean;
}

const ENDINGS = { cloud: cloudEndings, locale: robotEndings };

/**
 * For controls that write by themselves, and for buttons: `isPending` shows which of them are busy. All of
 * them set the robot that was the user's when the page opened: another one needs a new page.
 */
export function useChanges(scope: Scope, endings: Endings = ENDINGS[scope]): Changes {
  const [id] = useState(() => robotNow(scope).id);
  const running = useRef(new Set<string>());
  const [pending, setPending] = useState<ReadonlySet<string>>(running.current);
  const latest = useRef(endings);
  useEffect(() => {
    latest.current = endings;
  });

  const change = useCallback<Changes['change']>(
    async (key, send, toast, readAgain) => {
      if (running.current.has(key)) return false;
      running.current.add(key);
      setPending(new Set(running.current));
      try {
        const request = command(addressee(scope, id), 'set', send);
        await dataOf(request);
        if (toast) TOASTS[toast.tone]((await request).message || i18n.t(toast.text));
        return true;
      } catch (error) {
        if (error instanceof CanceledRequestError) return false;
        logFailure(`[settings] ${key}`, error);
        latest.current(error, 'write');
        if (!(error instanceof Refusal)) {
          await Promise.resolve(readAgain?.()).catch((error) => logFailure('[settings]', error));
        }
        return false;
      } finally {
        running.current.delete(key);
        setPending(new Set(running.current));
      }
    },
    [scope, id],
  );

  return { change, isPending: (key) => pending.has(key) };
}
