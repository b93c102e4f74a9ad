/*
 * Gives a scrolling box in a browser the grab, move and rest calls of the phone's list. Each
 * scroll event reports a move and restarts a timer; when that runs out with nothing held, the list
 * is at rest. Touch and wheel scroll the box natively, whereas a mouse drag is worked out from
 * pointer events, with snapping off from its start until the rest.
 */
import { type CSSProperties, useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import type { SnappingScrollProps } from './snapping-scroll';

/** Without a scroll event for so long, it rests. */
const REST_MS = 100;

/** Browsers snap by style sheet, tell of no rest, and don't let a mouse drag a list. */
export function SnappingScroll({
  ref,
  rowHeight,
  inset,
  onGrab,
  onMove,
  onRest,
  children,
}: SnappingScrollProps) {
  const list = useRef<HTMLDivElement>(null);
  useImperativeHandle(
    ref,
    () => ({
      scrollTo: (top, animated) =>
        list.current?.scrollTo({ top, behavior: animated ? 'smooth' : 'instant' }),
    }),
    [],
  );
  // These call the functions of the latest render, so the listeners below needn't be attached anew
  // when the parent passes new ones.
  const grab = useEffectEvent(() => onGrab());
  const move = useEffectEvent((offset: number) => onMove(offset));
  const rest = useEffectEvent((offset: number) => onRest(offset));

  useEffect(() => {
    const box = list.current;
    if (!box) return;
    // True while a finger is down or the mouse drags; `mouse` lasts from press to release, drag or
    // not.
    let held = false;
    let mouse: { y: number; top: number; dragging: boolean } | null = null;
    let timer: ReturnType<typeof setTimeout>;

    const awaitRest = () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        // A finger that lies still sends no scroll events, but the list isn't at rest. `release`
        // starts the wait again.
        if (held) return;
        // Put back only now, after the smooth scroll that ends a drag: earlier, it would pull the
        // box onto a row at once.
        box.style.scrollSnapType = snapping;
        rest(box.scrollTop);
      }, REST_MS);
    };
    const hold = () => {
      held = true;
    };
    const release = () => {
      held = false;
      awaitRest();
    };
    const ending = new AbortController();
    const options = { passive: true, signal: ending.signal };
    const on: typeof box.addEventListener = (name: string, listener: EventListener) =>
      box.addEventListener(name, listener, options);

    on('scroll', () => {
      move(box.scrollTop);
      awaitRest();
    });
    on('wheel', grab);
    on('touchstart', hold);
    on('touchmove', grab);
    on('touchend', release);
    on('touchcancel', release);

    on('pointerdown', ({ pointerType, clientY }) => {
      if (pointerType === 'mouse') mouse = { y: clientY, top: box.scrollTop, dragging: false };
    });
    on('pointermove', ({ pointerId, clientY, buttons }) => {
      // Let go outside, before it was a drag.
      if (!buttons) mouse = null;
      if (!mouse) return;
      // Up to 4 pixels it is still a click on a row.
      if (!mouse.dragging && Math.abs(clientY - mouse.y) > 4) {
        mouse.dragging = true;
        hold();
        grab();
        // The row under the mouse then gets no click.
        box.setPointerCapture(pointerId);
        box.style.scrollSnapType = 'none';
      }
      // Counted from the start of the drag: pressed at 200 with the box at 80, a mouse at 170
      // gives 80 + 200 - 170 = 110.
      if (mouse.dragging) box.scrollTop = mouse.top + mouse.y - clientY;
    });
    on('pointerup', () => {
      if (mouse?.dragging) {
        // With rows of 40, 110 is 2.75 rows, which rounds to 3 and ends at 120.
        const top = Math.round(box.scrollTop / rowHeight) * rowHeight;
        box.scrollTo({ top, behavior: 'smooth' });
        // Starts the timer even if the box already stands on the row and no scroll event follows.
        release();
      }
      mouse = null;
    });

    return () => {
      // Takes off all listeners at once; without the next line a rest could still be told after
      // unmounting.
      ending.abort();
      clearTimeout(timer);
    };
  }, [rowHeight]);

  return (
    <div ref={list} style={{ ...listStyle, padding: `${inset}px 0` }}>
      {children.map((child, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the child brings its own key
        <div key={index} style={rowStyle}>
          {child}
        </div>
      ))}
    </div>
  );
}

const snapping = 'y mandatory';

const listStyle: CSSProperties = {
  boxSizing: 'border-box',
  height: '100%',
  overflowY: 'scroll',
  overscrollBehavior: 'contain',
  scrollbarWidth: 'none',
  scrollSnapType: snapping,
  userSelect: 'none',
};

/**
 * Centred rows rest on multiples of `rowHeight` if the inset is half of what the box has beyond
 * one row: in a box of 200 with rows of 40 and an inset of 80, the third row rests at 80.
 */
const rowStyle: CSSProperties = {
  display: 'flex',
  flexDirection: 'column',
  scrollSnapAlign: 'center',
  scrollSnapStop: 'always',
};
