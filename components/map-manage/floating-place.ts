/** Of the floating button, in points. */
export const SIZE = 60;

/** Between the button and each edge of the page. */
const EDGE = 8;

/** Where the button begins: from the right and the lower edge of the page. */
export const START = { right: 20, bottom: 100 };

/**
 * The nearest offset that keeps the button inside of the page, in one direction. `start`: from the
 * far edge to the button without an offset; `room`: the page's width or height.
 */
export function keepInside(offset: number, start: number, room: number) {
  'worklet';
  return Math.max(SIZE + EDGE + start - room, Math.min(start - EDGE, offset));
}

/** What lies between the near edge of the page and the button. */
export const roomBefore = (offset: number, start: number, room: number) =>
  room - start - SIZE + offset;
