import { type ApiResponse, createClient, type RequestOptions } from '@/lib/client';
import { type LocalAsker, robotLink } from './session';

export type LocalApiResponse<T = unknown> = ApiResponse<T>;

/** What a caller may add to one of the robot's endpoints. */
export type LocalRequestOptions = Omit<RequestOptions, 'url' | 'method'>;

export const TOKEN_HEADER = 'x-token';

const SESSION_ENDING_CODES: unknown[] = [503, 504, 505];

/** Whether an answer of this code means that the robot no longer knows the user, who has been told. */
export const endsSession = (code: unknown) => SESSION_ENDING_CODES.includes(code);

const isCurrent = ({ visit }: LocalAsker) => visit === robotLink().asker().visit;

/** Every request to the robot. */
export const localRequest = createClient<LocalAsker>({
  prepare({ headers: ownHeaders }) {
    const asker = robotLink().asker();
    return {
      baseURL: robotLink().baseHttpUrl(),
      headers: { ...ownHeaders, ...(asker.token && { [TOKEN_HEADER]: asker.token }) },
      asker,
    };
  },
  isCurrent,
  endsSession,
  hasNewToken: (asker) => isCurrent(asker) && asker.token !== robotLink().asker().token,
  feedback: robotLink,
  receive({ headers, body }, asker) {
    const token = headers.get(TOKEN_HEADER);
    const { code } = body as Partial<ApiResponse>;
    // A slow answer may bring the request's own token, which the robot has renewed since.
    const isNew = token !== asker.token && token !== robotLink().asker().token;
    // A late answer, or the one that ends the sign-in, must not sign the user in again.
    if (token && isNew && isCurrent(asker) && !endsSession(code)) robotLink().takeToken(token);
  },
});
