/**
 * Calls back on `pagehide`, when the browser leaves the page; returns the undo.
 */
export function onPageEnd(listener: () => void) {
  window.addEventListener('pagehide', listener);
  return () => window.removeEventListener('pagehide', listener);
}
