import { type CloudRequestOptions, cloudRequest } from './request';

type Fields = object;
type Options = Omit<CloudRequestOptions, 'url' | 'method' | 'params' | 'data'>;

const FORM = 'application/x-www-form-urlencoded';

/** POST with the fields as an URL-encoded form. */
export const postForm = <T = unknown>(url: string, data: Fields, options: Options = {}) =>
  cloudRequest<T>({
    url,
    method: 'post',
    data,
    ...options,
    headers: { 'Content-Type': FORM, ...options.headers },
  });

/** The same where it changes nothing. */
export const askForm = <T = unknown>(url: string, data: Fields, options: Options = {}) =>
  postForm<T>(url, data, { canWait: true, ...options });

/** POST with the fields in the query and no body. */
export const postQuery = <T = unknown>(url: string, params: Fields, options: Options = {}) =>
  cloudRequest<T>({ url, method: 'post', params, ...options });

/** POST with a JSON body. */
export const postJson = <T = unknown>(url: string, data: unknown, options: Options = {}) =>
  cloudRequest<T>({ url, method: 'post', data, ...options });

/** PUT with a JSON body, or with none. */
export const putJson = <T = unknown>(url: string, data?: unknown, options: Options = {}) =>
  cloudRequest<T>({ url, method: 'put', data, ...options });

export const getQuery = <T = unknown>(url: string, params: Fields = {}, options: Options = {}) =>
  cloudRequest<T>({ url, method: 'get', params, ...options });
