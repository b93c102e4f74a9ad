import { sendAtOnce, sendInTurn } from './connections';
import { readJson } from './json';

/** What went wrong on the way: never holds the request, so it can be logged. */
export class TransportError extends Error {
  constructor(
    /** "timeout", "network", or the HTTP status of an answer outside 2xx. */
    readonly code: 'timeout' | 'network' | number,
    message: string,
    /** The answer's body, when there was one. */
    readonly data?: unknown,
  ) {
    super(message);
    this.name = 'TransportError';
  }
}

/** Nobody knows whether the backend has done what it was asked for. */
export const hasNoAnswer = (error: unknown): error is TransportError =>
  error instanceof TransportError && typeof error.code === 'string';

export class CanceledRequestError extends Error {
  readonly isCanceled = true;
}

type Fields = object;

export interface HttpRequest {
  url: string;
  method: string;
  headers: Record<string, string>;
  params?: Fields;
  /** Sent as a form, as JSON or as it is, as the header "Content-Type" says. */
  data?: unknown;
  /** Milliseconds, also those in which it waits for a connection; 0 waits as long as it takes. */
  timeout: number;
  /** How the body comes back; else parsed, when it is JSON. */
  responseType?: 'text' | 'bytes';
  signal?: AbortSignal;
  /** Arrives even when the browser's page closes. Only for small bodies. */
  keepalive?: boolean;
  /** It only reads: it leaves its connection to what can't wait, and goes out anew later. */
  canWait?: boolean;
  /** A command waits for what it reads: it goes before all else that only reads. */
  isNeeded?: boolean;
}

export interface HttpAnswer {
  status: number;
  headers: Headers;
  body: unknown;
}

const FORM = 'application/x-www-form-urlencoded';
const JSON_TYPE = 'application/json';
const MULTIPART = 'multipart/form-data';

/** Absent and null fields are left out; every other value goes as its text. */
const encodeFields = (fields: Fields) =>
  Object.entries(fields)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&');

export const withQuery = (url: string, params?: Fields) => {
  const query = params ? encodeFields(params) : '';
  return query ? `${url}${url.includes('?') ? '&' : '?'}${query}` : url;
};

function encodeBody({
  data,
  headers,
}: HttpRequest): [BodyInit | undefined, HttpRequest['headers']] {
  if (data === undefined || data === null) return [undefined, headers];
  const { 'Content-Type': type = JSON_TYPE, ...rest } = headers;
  // The platform names the multipart boundary itself.
  if (type.startsWith(MULTIPART)) return [data as FormData, rest];
  const body = type.startsWith(FORM) ? encodeFields(data as Fields) : JSON.stringify(data);
  return [body, { ...rest, 'Content-Type': type }];
}

/**
 * The bytes of a body. Android hands out the first part of one that was cut as if it were whole;
 * only the length that the server announced tells. Compressed ones have none.
 */
export async function readWhole(answer: Response): Promise<Uint8Array<ArrayBuffer>> {
  const bytes = new Uint8Array(await answer.arrayBuffer());
  const length = Number(answer.headers.get('Content-Length'));
  if (bytes.length < length && !answer.headers.get('Content-Encoding')) {
    throw new Error(`${bytes.length} of ${length} bytes`);
  }
  return bytes;
}

async function readBody(answer: Response, type: HttpRequest['responseType']): Promise<unknown> {
  if (type === 'bytes') return readWhole(answer);
  if (type === 'text') return new TextDecoder().decode(await readWhole(answer));
  // Half of it is no JSON.
  const text = await answer.text();
  try {
    return readJson(text);
  } catch {
    return text;
  }
}

/** Sends one request; resolves for a status of 2xx, else rejects with one of the errors above. */
export async function sendHttp(request: HttpRequest): Promise<HttpAnswer> {
  const { url, method, params, timeout, responseType, signal, keepalive } = request;
  const [body, headers] = encodeBody(request);

  async function send(signal: AbortSignal): Promise<HttpAnswer> {
    const answer = await fetch(withQuery(url, params), {
      method: method.toUpperCase(),
      headers,
      body,
      signal,
      keepalive,
      // A browser's cache lets the same request wait while one hangs: a second pause, for 20 s.
      cache: 'reload',
    });
    const content = await readBody(answer, responseType);
    // The same goes for an aborted one.
    if (signal.aborted) throw new Error('aborted');
    if (!answer.ok) throw new TransportError(answer.status, `HTTP ${answer.status}`, content);
    return { status: answer.status, headers: answer.headers, body: content };
  }

  const abort = new AbortController();
  let timedOut = false;
  const stop = () => {
    timedOut = true;
    abort.abort();
  };
  const timer = timeout > 0 ? setTimeout(stop, timeout) : undefined;
  const cancel = () => abort.abort();
  signal?.addEventListener('abort', cancel);
  if (signal?.aborted) cancel();
  try {
    return await (request.canWait
      ? sendInTurn(url, abort.signal, send, request.isNeeded)
      : sendAtOnce(url, abort.signal, send));
  } catch (error) {
    if (error instanceof TransportError) throw error;
    if (signal?.aborted) throw new CanceledRequestError('canceled');
    if (timedOut) throw new TransportError('timeout', `timeout of ${timeout} ms exceeded`);
    throw new TransportError('network', error instanceof Error ? error.message : String(error));
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', cancel);
  }
}
