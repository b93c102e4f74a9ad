import { type HttpAnswer, type HttpRequest, hasNoAnswer, sendHttp, TransportError } from './http';
import { pause } from './pause';
import { isObject, recordsOf, textOf } from './values';

const TIMEOUT_MS = 20_000;
const RETRY_DELAY_MS = 3000;
/** A refusal may come before the answer that brings the next token, but not long before it. */
const RENEWAL_MS = 3000;

/** They say nothing to the user. */
const SILENT_CODES: unknown[] = [1121];

/** By name; null stands for a header that is not sent. */
type Headers = Record<string, string | null>;

/** The body of every answer but texts and files. */
export interface ApiResponse<T = unknown> {
  /** 200 is success. */
  code: number;
  message: string;
  data: T;
}

/** Without the records that their backend has only marked as deleted. */
export const withoutDeleted = <T extends { deleted?: unknown }>(
  answer: ApiResponse<T[]>,
): ApiResponse<T[]> =>
  Array.isArray(answer.data)
    ? { ...answer, data: recordsOf(answer.data).filter(({ deleted }) => Number(deleted) !== 1) }
    : answer;

export interface RequestOptions
  extends Omit<HttpRequest, 'headers' | 'timeout'>,
    Partial<Pick<HttpRequest, 'timeout'>> {
  /** A path below the base address, or a whole address. */
  url: string;
  /** They take the place of the backend's. */
  headers?: Headers;
  baseURL?: string;
  /** For bodies that are no envelope: nothing looks into them. */
  responseType?: 'text' | 'bytes';
  /** False: the caller shows a refusal itself. */
  showBusinessError?: boolean;
  noNetworkAlert?: boolean;
  /** Whatever comes of it, the user hears nothing. */
  silent?: boolean;
  /** Resends after a request without an answer. */
  retry?: number;
  retryDelay?: number;
  /** See `HttpRequest`. Each GET can, unless this is false. */
  canWait?: boolean;
}

/** How the user hears of a request. */
export interface RequestFeedback<Asker> {
  refused(message: string): void;
  unanswered(error: TransportError): void;
  /** The user is reading of another request without an answer. */
  isUnansweredShown?(): boolean;
  /** The backend no longer knows who asked. */
  sessionEnded(asker: Asker): void;
}

/** What one backend's requests do not share with another's. */
export interface Backend<Asker> {
  /** Read afresh for each attempt. `asker` tells one sign-in from the next. */
  prepare(options: RequestOptions): { baseURL: string; headers: Headers; asker: Asker };
  /** An answer to someone who has left meanwhile tells the user nothing. */
  isCurrent(asker: Asker): boolean;
  endsSession(code: unknown): boolean;
  /** The asker has another token by now: what was refused for the former one is sent again. */
  hasNewToken?(asker: Asker): boolean;
  feedback(): RequestFeedback<Asker>;
  /** Sees each answer that isn't an HTTP error. */
  receive?(answer: HttpAnswer, asker: Asker): void;
}

const isEnvelope = (body: unknown): body is ApiResponse =>
  typeof body === 'object' && body !== null && typeof (body as ApiResponse).code === 'number';

const told = new WeakSet<object>();

/**
 * Whether a caller can be silent about an answer or an error that it got: the client has told the
 * user, or nobody is to be told.
 */
export const wasTold = (outcome: object) => told.has(outcome);

/** With these statuses a backend turns away an app that is too old, and says so in words. */
const OUTDATED: unknown[] = [410, 426];
/** So it answers what its own software is too old to know, but also whatever it is asked as it starts. */
export const UNKNOWN = 404;

/** Statuses that are refusals, as such; any other error is thrown again. */
function refusalIn(error: unknown, method: string): HttpAnswer {
  if (!(error instanceof TransportError)) throw error;
  const { code, data } = error;
  const isOutdated = OUTDATED.includes(code);
  // What is read may be missing; a change has been refused by nobody.
  const isMissing = code === UNKNOWN && method.toLowerCase() === 'get';
  if (!isOutdated && !isMissing) throw error;
  const words = textOf(isObject(data) ? (data as ApiResponse).message : data);
  // A whole page is for browsers.
  const message = isOutdated && !words.trimStart().startsWith('<') ? words : '';
  return { status: Number(code), headers: new Headers(), body: { code, message, data: null } };
}

/** The end of the session is told all the same. */
const UNASKED = { showBusinessError: false, noNetworkAlert: true, retry: 1 };

/** For whom something is read. */
interface Reader {
  /** Ends what he reads when he leaves, unless that has a signal of its own. */
  signal?: AbortSignal;
  /** He hasn't asked for it: he hears of no failure, and what gets no answer is sent once more. */
  isUnasked?: boolean;
}
let reader: Reader = {};

/** Holds for all that `ask` sends before it waits for anything but `afterWrites`. */
export function readFor<T>(next: Reader, ask: () => T): T {
  const outer = reader;
  reader = { ...outer, ...next };
  try {
    return ask();
  } finally {
    reader = outer;
  }
}

/** `ask` for whoever reads now, though it is called later. */
export function forSameReader<T>(ask: () => T): () => T {
  const own = reader;
  return () => readFor(own, ask);
}

const isWholeAddress = (url: string) => /^https?:\/\//i.test(url);

const withoutNull = (headers: Headers) =>
  Object.fromEntries(
    Object.entries(headers).filter((entry): entry is [string, string] => entry[1] !== null),
  );

/**
 * The one function through which all requests to a backend go. It resolves with the body of each
 * answered request, whatever its `code`; it rejects with a `TransportError`, or a
 * `CanceledRequestError`.
 */
export function createClient<Asker>(backend: Backend<Asker>) {
  const underWay = new Set<Promise<HttpAnswer>>();

  async function hasNewToken(asker: Asker) {
    if (!backend.hasNewToken) return false;
    if (!backend.hasNewToken(asker)) {
      const tooLate = pause(RENEWAL_MS);
      await Promise.race([Promise.allSettled(underWay), tooLate]);
    }
    return backend.hasNewToken(asker);
  }

  /** Both give whether the user has been told. */
  function tellRefusal({ code, message }: ApiResponse, options: RequestOptions, asker: Asker) {
    const { sessionEnded, refused } = backend.feedback();
    if (backend.endsSession(code)) {
      sessionEnded(asker);
      return true;
    }
    if (!message || SILENT_CODES.includes(code)) return false;
    console.warn(`[request] refused (${code}): ${message}`);
    if (options.showBusinessError === false) return false;
    refused(message);
    return true;
  }

  function tellFailure(
    error: TransportError,
    { noNetworkAlert }: RequestOptions,
    asker: Asker,
    isKnown: boolean,
  ) {
    const { sessionEnded, unanswered } = backend.feedback();
    if (error.code === 401 && backend.endsSession(401)) {
      sessionEnded(asker);
      return true;
    }
    if (!hasNoAnswer(error) || noNetworkAlert) return false;
    if (!isKnown) unanswered(error);
    return true;
  }

  async function attempt(options: RequestOptions): Promise<unknown> {
    const { baseURL, headers, asker } = backend.prepare(options);
    const { url, method, timeout = TIMEOUT_MS, responseType } = options;
    const isHeard = () => !options.silent && backend.isCurrent(asker);
    // What the app asks for by itself meanwhile, such as how things stand after all, is no news.
    const isKnown = !!backend.feedback().isUnansweredShown?.();
    const sent = sendHttp({
      ...options,
      url: isWholeAddress(url) ? url : (options.baseURL ?? baseURL) + url,
      headers: withoutNull(headers),
      timeout,
    });
    underWay.add(sent);
    try {
      const answer = await (responseType ? sent : sent.catch((error) => refusalIn(error, method)));
      const { body } = answer;
      if (!responseType) {
        // A guest Wi-Fi's page, or half an answer.
        if (!isEnvelope(body)) throw new TransportError('network', 'not an answer of the backend');
        // Not awaited: the next attempt tells its own failure.
        if (backend.endsSession(body.code) && (await hasNewToken(asker))) return attempt(options);
        body.message = textOf(body.message);
        if (body.code !== 200 && (!isHeard() || tellRefusal(body, options, asker))) told.add(body);
      }
      backend.receive?.(answer, asker);
      return body;
    } catch (error) {
      if (error instanceof TransportError) {
        if (!isHeard() || tellFailure(error, options, asker, isKnown)) told.add(error);
      }
      throw error;
    } finally {
      underWay.delete(sent);
    }
  }

  return async function request<T = unknown, R = ApiResponse<T>>(
    given: RequestOptions,
  ): Promise<R> {
    const { canWait = given.method.toLowerCase() === 'get' } = given;
    const { signal = canWait && !given.isNeeded ? reader.signal : undefined } = given;
    const options = { ...given, canWait, signal, ...(reader.isUnasked && UNASKED) };
    const { retry = 0, retryDelay = RETRY_DELAY_MS } = options;
    for (let resends = 0; ; resends++) {
      try {
        return (await attempt(options)) as R;
      } catch (error) {
        const mayResend = hasNoAnswer(error) && resends < retry;
        if (!mayResend) throw error;
        await pause(retryDelay);
      }
    }
  };
}
