/** Logs code and message alone: a failed request's error may carry its headers, token and body. */
export function logFailure(prefix: string, error: unknown) {
  const { code, message } = (typeof error === 'object' && error ? error : { message: error }) as {
    code?: unknown;
    message?: unknown;
  };
  console.warn([prefix, code, message].filter((part) => part !== undefined).join(' '));
}
