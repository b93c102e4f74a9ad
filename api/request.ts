import { myServerUrlObj } from '@/config/servers';
import { createClient } from '@/lib/client';
import { type AskedBy, type Asker, currentSession, identity } from './session';

export type { ApiResponse, RequestOptions as CloudRequestOptions } from '@/lib/client';

export const VERSION_CODE = 201;

const SESSION_ENDING_CODES: unknown[] = [503, 504, 505, 602, 401];

/** Whether an answer of this code means that the server no longer knows the user, who has been told. */
export const endsSession = (code: unknown) => SESSION_ENDING_CODES.includes(code);

/** Every request to the fleet server. */
export const cloudRequest = createClient<Asker>({
  prepare({ headers: ownHeaders, params, data }) {
    const { token, openid, language } = identity();
    // Somebody else may have signed in since the caller took the user.
    const named = (params ?? data ?? {}) as AskedBy;
    return {
      baseURL: myServerUrlObj.baseHttpUrl,
      headers: {
        'X-Api-Version': String(VERSION_CODE),
        Language: language,
        'Robot-Id': 'null',
        ...ownHeaders,
        ...(token && { Token: token }),
        ...(openid && { 'Mobile-User-Id': openid }),
      },
      asker: { token: named.token || token, server: myServerUrlObj.baseHttpUrl },
    };
  },
  isCurrent: ({ token, server }) =>
    token === identity().token && server === myServerUrlObj.baseHttpUrl,
  endsSession,
  feedback: currentSession,
});
