/** Who presses one spot again so soon means the button that lay there at his first touch, in ms. */
const SOON = 1000;
/** A hurried or gloved finger comes down again so far beside its last touch, in px. */
const REACH = 40;
/** Where a finger drags something that goes, it may lie on for so long, in ms. */
const LINGERS = 10_000;

interface Place {
  x: number;
  y: number;
}

interface Area extends Place {
  width: number;
  height: number;
}

/** Where a touch begins or ends: the platform's own record, the same for all who hear of it. */
export interface Touch {
  pageX: number;
  pageY: number;
}

/** A button, as far as the rule needs to know it. */
export interface TouchedButton {
  /** When it came, by the clock that nobody can set. */
  since: number;
  /** Where it lies now; nothing once it has gone. */
  place(): Place | undefined;
}

interface FirstTouch {
  at: number;
  /** Which touches are on the same spot. */
  isThere(touch: Touch): boolean;
  /** It has dragged something, and so was no press. */
  isDrag?: boolean;
  button?: TouchedButton;
  place?: Place;
}

let first: FirstTouch | undefined;
let last = { at: 0, touch: undefined as Touch | undefined };
let refused: TouchedButton | undefined;

const near =
  ({ pageX, pageY }: Touch) =>
  (touch: Touch) =>
    Math.hypot(touch.pageX - pageX, touch.pageY - pageY) < REACH;

const within =
  ({ x, y, width, height }: Area) =>
  ({ pageX, pageY }: Touch) =>
    pageX >= x && pageX <= x + width && pageY >= y && pageY <= y + height;

/** Hears each touch as it begins, from the innermost button out to the app's root. */
export function hearTouch(touch: Touch, button?: TouchedButton) {
  if (touch === last.touch) return;
  const at = performance.now();
  const isAgain = at - last.at < SOON && first?.isThere(touch);
  last = { at, touch };
  if (!isAgain) first = { at, isThere: near(touch), button, place: button?.place() };
  refused = button && !wasThere(button) ? button : undefined;
}

/** A finger that has moved on, or was taken for scrolling, has pressed nothing. */
export function hearTouchEnd(touch: Touch, isCancelled: boolean) {
  if (first?.isDrag) {
    if (!isCancelled) last.at = Math.min(last.at, performance.now());
  } else if (isCancelled || !first?.isThere(touch)) first = undefined;
}

/**
 * A finger begins to drag what lies in the area: all of that is one spot, pressed for as long as the drag
 * takes. A phone's own touches don't tell, so what is dragged calls the returned function at the end.
 * `isDown`: the finger may still lie there.
 */
export function hearDrag(area: Area) {
  const at = performance.now();
  return (isDown: boolean) => {
    first = { at, isThere: within(area), isDrag: true };
    last = { at: performance.now() + (isDown ? LINGERS : 0), touch: undefined };
  };
}

/** At the first touch: under the finger, or beside a button that still lies where it was pressed. */
function wasThere(button: TouchedButton) {
  if (!first || button === first.button) return true;
  if (button.since >= first.at) return false;
  const now = first.button?.place();
  return now?.x === first.place?.x && now?.y === first.place?.y;
}

/** Whether a press on the button counts. Keyboards and screen readers press without a touch. */
export function counts(button: TouchedButton) {
  const isRefused = refused === button;
  refused = undefined;
  return !isRefused;
}
