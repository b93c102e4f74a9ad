/*
 * Shorthands over `localRequest`, one for each HTTP verb in use: a GET sends its fields as
 * `params`, the others send theirs as `data`.
 */
import { type LocalRequestOptions, localRequest } from './request';

type Fields = object;

/**
 * `options` is spread last, so a field given there wins over the one set here.
 */
const send =
  (method: string) =>
  <T = unknown>(url: string, data?: unknown, options: LocalRequestOptions = {}) =>
    localRequest<T>({ url, method, data, ...options });

/** With a JSON body, or with none. */
export const post = send('post');
export const put = send('put');
export const del = send('delete');

export const get = <T = unknown>(
  url: string,
  params: Fields = {},
  options: LocalRequestOptions = {},
) => localRequest<T>({ url, method: 'get', params, ...options });
