const down = new Set<number>();

if (typeof window !== 'undefined') {
  const lift = ({ pointerId }: PointerEvent) => down.delete(pointerId);
  window.addEventListener('pointerdown', ({ pointerId }) => down.add(pointerId), true);
  window.addEventListener('pointerup', lift, true);
  window.addEventListener('pointercancel', lift, true);
}

/** Whether a finger or a mouse button is held down on the page. */
export const isHeld = () => down.size > 0;
