const waiting = new Set<(now: number) => void>();

function run(now: number) {
  const due = [...waiting];
  waiting.clear();
  for (const paint of due) paint(now);
}

/** All canvases paint in one step, so that what passes from one to another is never seen twice. */
export function atNextFrame(paint: (now: number) => void) {
  if (waiting.size === 0) requestAnimationFrame(run);
  waiting.add(paint);
}

export const cancelFrame = (paint: (now: number) => void) => waiting.delete(paint);
