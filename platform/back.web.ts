import type { HeldScreen } from './back';
import { addBackHandler, onCovered, pressBack } from './back-stack';

export { addBackHandler as pushBackHandler, onCovered, pressBack };

// An open modal window takes the key at the document, as on a phone, and then calls pressBack.
globalThis.window?.addEventListener('keyup', (event) => {
  if (event.key === 'Escape' && !event.isComposing) pressBack();
});

/** A place in the browser's history for a tab would still be there after a sign-out. */
export const TAB_BACK = 'none';

const held = new Set<HeldScreen>();

/**
 * Until the undo is called, the browser asks before it closes or reloads the page, and its Back button
 * waits for a yes.
 */
export function holdHistory(screen: HeldScreen): () => void {
  const ask = (event: BeforeUnloadEvent) => event.preventDefault();
  window.addEventListener('beforeunload', ask);
  held.add(screen);
  return () => {
    window.removeEventListener('beforeunload', ask);
    held.delete(screen);
  };
}

/** The user's way back out of a held screen, as places in the browser's history. */
let way: { screen: HeldScreen; from: number; to: number } | undefined;
let isAsking = false;

// The router hears of the Back button when the address has changed already, and then drops the screen
// unasked. So the way is undone before the router hears of it, and taken after the yes. These listeners
// stand here since the first one at a window is called first. Browsers without the Navigation API can't
// tell the button from the router's own moves.
const navigation = globalThis.window?.navigation;
const place = () => navigation?.currentEntry?.index ?? 0;

navigation?.addEventListener('navigate', ({ navigationType, userInitiated, destination }) => {
  const { index: to, sameDocument } = destination;
  const isBack = navigationType === 'traverse' && sameDocument && to < place();
  if (way || !isBack || !userInitiated) return;
  const screen = [...held].find((each) => each.isInFront());
  if (screen) way = { screen, from: place(), to };
});

globalThis.window?.addEventListener('popstate', async (event) => {
  if (!way) return;
  event.stopImmediatePropagation();
  const { screen, from, to } = way;
  if (place() !== from) return history.go(from - place());
  way = undefined;
  if (isAsking) return;
  isAsking = true;
  try {
    if (await screen.mayLeave()) history.go(to - place());
  } finally {
    isAsking = false;
  }
});
