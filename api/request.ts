import { myServerUrlObj } from '@/config/servers';
import { sendHttp, TransportError } from '@/lib/http';
import { i18n, type TextKey } from '@/locales';
import { showAppAlert } from '@/stores/feedback/alert';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { Realtime_WS } from './realtime';
import { forgetToken, identity } from './session';

export const VERSION_CODE = 201;
const TIMEOUT_MS = 20_000;
const RETRY_DELAY_MS = 3000;

const SESSION_ENDING_CODES = [503, 504, 505, 602, 401];
const SILENT_CODES = [1121];

export interface ApiResponse<T = unknown> {
  /** 200 is success. */
  code: number;
  message: string;
  data: T;
}

export interface CloudRequestOptions {
  /** A path below the base address, or a whole address. */
  url: string;
  method: string;
  params?: object;
  data?: unknown;
  /** They override the defaults by name; null leaves a header out. */
  headers?: Record<string, string | null>;
  baseURL?: string;
  timeout?: number;
  responseType?: 'text';
  showBusinessError?: boolean;
  noNetworkAlert?: boolean;
  /** Resends after a request without an answer. */
  retry?: number;
  retryDelay?: number;
  signal?: AbortSignal;
}

const textOr = (key: TextKey, builtIn: string) => {
  const text = i18n.t(key);
  return text === key ? builtIn : text;
};

let signedOutAlertShown = false;

function showLogoutAlert(attemptToken: string) {
  // A late answer to a request of an earlier session says nothing about this one.
  if (signedOutAlertShown || attemptToken !== identity().token) return;
  signedOutAlertShown = true;
  showAppAlert({
    title: textOr('t_tip', '提示'),
    message: textOr('t_please_login_again', '您已经登出，请再次登录'),
    onDismiss: () => {
      signedOutAlertShown = false;
    },
    actions: [
      {
        key: 'logout-confirm',
        label: textOr('t_text_common_confirm', '确定'),
        variant: 'primary',
        onPress: () => {
          signedOutAlertShown = false;
          forgetToken();
          Realtime_WS.end();
          Realtime_WS.emit('logout');
        },
      },
    ],
  });
}

export const getRequestErrorMessage = (error: TransportError) =>
  error.code === 'timeout'
    ? textOr('t_request_timeout', '请求超时，请稍后重试。')
    : textOr('t_network_connect_error', '网络连接异常，请检查后重试。');

const isRecord = (value: unknown): value is Partial<ApiResponse> =>
  typeof value === 'object' && value !== null;

function reportBusinessError(body: unknown, options: CloudRequestOptions, token: string) {
  if (!isRecord(body) || body.code === 200) return;
  const { code = NaN, message } = body;
  if (SESSION_ENDING_CODES.includes(code)) {
    showLogoutAlert(token);
  } else if (!SILENT_CODES.includes(code) && typeof message === 'string' && message) {
    if (options.showBusinessError !== false) showAppWarningToastV2(message);
    console.log(`[request] 业务错误(${code}): ${message}`);
  }
}

function prepareHeaders(options: CloudRequestOptions) {
  const { token, openid, language } = identity();
  const headers: Record<string, string | null> = {
    'X-Api-Version': String(VERSION_CODE),
    Language: language,
    'Robot-Id': 'null',
    ...options.headers,
    ...(token && { Token: token }),
    ...(openid && { 'Mobile-User-Id': openid }),
  };
  const sent = Object.entries(headers).filter(
    (entry): entry is [string, string] => entry[1] !== null && entry[1] !== undefined,
  );
  return { headers: Object.fromEntries(sent), token };
}

const isWholeAddress = (url: string) => /^https?:\/\//i.test(url);

/** One attempt: identity, language and server are read afresh for each. */
async function attempt(options: CloudRequestOptions) {
  const { headers, token } = prepareHeaders(options);
  const { url, method, params, data, responseType, signal, timeout = TIMEOUT_MS } = options;
  const base = isWholeAddress(url) ? '' : (options.baseURL ?? myServerUrlObj.baseHttpUrl);
  try {
    const answer = await sendHttp({
      url: base + url,
      method,
      headers,
      params,
      data,
      timeout,
      responseType,
      signal,
    });
    reportBusinessError(answer.body, options, token);
    return answer.body;
  } catch (error) {
    if (error instanceof TransportError && error.code === 401) showLogoutAlert(token);
    throw error;
  }
}

const hasNoAnswer = (error: unknown): error is TransportError =>
  error instanceof TransportError && typeof error.code === 'string';

/**
 * Every request to the fleet server. Resolves with the body of each answered request, whatever
 * its `code`; rejects with a `TransportError`, or a `CanceledRequestError`.
 */
export async function cloudRequest<T = unknown, R = ApiResponse<T>>(
  options: CloudRequestOptions,
): Promise<R> {
  const { retry = 0, retryDelay = RETRY_DELAY_MS } = options;
  for (let resends = 0; ; resends++) {
    try {
      return (await attempt(options)) as R;
    } catch (error) {
      if (!hasNoAnswer(error)) throw error;
      if (!options.noNetworkAlert) {
        showAppAlert({ title: textOr('t_tip', '提示'), message: getRequestErrorMessage(error) });
      }
      if (resends >= retry) throw error;
      await new Promise((resolve) => setTimeout(resolve, retryDelay));
    }
  }
}
