import { toldOnce } from '@/lib/told-once';

/** The page is hidden, also when it is reloaded or closed, or its window loses the focus. */
export function onForeground(listener: (inForeground: boolean) => void): () => void {
  const tell = toldOnce(true, listener);
  const gone = new AbortController();
  const { signal } = gone;
  document.addEventListener('visibilitychange', () => tell(!document.hidden), { signal });
  window.addEventListener('blur', () => tell(false), { signal });
  window.addEventListener('focus', () => tell(true), { signal });
  return () => gone.abort();
}

/** Another window above it doesn't count. */
export function onReturnToApp(listener: () => void): () => void {
  const tell = () => !document.hidden && listener();
  document.addEventListener('visibilitychange', tell);
  return () => document.removeEventListener('visibilitychange', tell);
}
