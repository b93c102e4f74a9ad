const down = new Set<number>();
let liftedAt = 0;

if (typeof window !== 'undefined') {
  const lift = ({ pointerId, timeStamp }: PointerEvent) => {
    down.delete(pointerId);
    liftedAt = timeStamp;
  };
  window.addEventListener('pointerdown', ({ pointerId }) => down.add(pointerId), true);
  window.addEventListener('pointerup', lift, true);
  window.addEventListener('pointercancel', lift, true);
}

/** What the fingers, or the buttons of a mouse, have done since a time of the page. */
export function getTouch(since: number): 'held' | 'lifted' | 'none' {
  if (down.size > 0) return 'held';
  return liftedAt >= since ? 'lifted' : 'none';
}
