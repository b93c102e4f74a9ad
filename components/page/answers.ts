import { type ApiResponse, wasTold } from '@/lib/client';
import { CanceledRequestError, hasNoAnswer } from '@/lib/http';
import { recordsOf } from '@/lib/values';
import { i18n, type TextKey } from '@/locales';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';
import { getRequestErrorMessage } from '@/stores/request-feedback';

/** An answer of another code than 200; its message is the backend's, or "". */
export class Refusal extends Error {
  readonly code: number;
  readonly wasTold: boolean;

  constructor(answer: ApiResponse) {
    super(answer.message || '');
    this.name = 'Refusal';
    this.code = answer.code;
    this.wasTold = wasTold(answer);
  }
}

/** The data of a good answer, null without any; any other answer is thrown as a `Refusal`. */
export async function dataOf<T>(request: Promise<ApiResponse<T>>): Promise<T | null> {
  const answer = await request;
  if (answer.code !== 200) throw new Refusal(answer);
  return answer.data ?? null;
}

/** The records of such an answer; none where its data is no list. */
export const listOf = async <T>(request: Promise<ApiResponse<readonly T[] | null | undefined>>) =>
  recordsOf(await dataOf(request));

/** Why a request failed, in words for the user; "" when nobody knows. */
export function reasonOf(error: unknown): string {
  if (error instanceof Refusal) return error.message;
  return hasNoAnswer(error) ? getRequestErrorMessage(error) : '';
}

/** The user has heard of it from the client, or is not to hear of it. */
export const needsNoWord = (error: unknown) =>
  error instanceof Refusal
    ? error.wasTold
    : error instanceof CanceledRequestError || (error instanceof Error && wasTold(error));

/** Says why a request failed, unless the client has: nobody hears it twice, or not at all. */
export function tellFailure(error: unknown, otherwise: TextKey = 't_failed_to_get_data') {
  if (!needsNoWord(error)) showAppErrorToastV2(reasonOf(error) || i18n.t(otherwise));
}

/**
 * Whether the server agreed; else the user has been told why not. `unanswered` is for a request without
 * the client's own alert about the network.
 */
export async function isAccepted(
  request: Promise<ApiResponse<unknown>>,
  refusal: TextKey = 't_request_failed',
  unanswered?: TextKey,
): Promise<boolean> {
  try {
    await dataOf(request);
    return true;
  } catch (error) {
    if (unanswered && hasNoAnswer(error)) showAppErrorToastV2(i18n.t(unanswered));
    else tellFailure(error, refusal);
    return false;
  }
}
