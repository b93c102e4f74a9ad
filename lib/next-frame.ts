/** Milliseconds: a hidden page has no frames. */
const PATIENCE = 100;

/** What the screen has just changed gets a frame to show, before work or a window that holds it up. */
export const nextFrame = () =>
  new Promise<void>((come) => {
    requestAnimationFrame(() => setTimeout(come));
    setTimeout(come, PATIENCE);
  });
