/** Who presses one spot again so soon means the button that lay there at his first touch, in ms. */
const SOON = 1000;
/** A hurried or gloved finger comes down again so far beside its last touch, in px. */
const REACH = 40;

interface Place {
  x: number;
  y: number;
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
  touch: Touch;
  button?: TouchedButton;
  place?: Place;
}

let first: FirstTouch | undefined;
let last = { at: 0, touch: undefined as Touch | undefined };
let refused: TouchedButton | undefined;

const distance = (a: Touch, b: Touch) => Math.hypot(a.pageX - b.pageX, a.pageY - b.pageY);

/** Hears each touch as it begins, from the innermost button out to the app's root. */
export function hearTouch(touch: Touch, button?: TouchedButton) {
  if (touch === last.touch) return;
  const at = performance.now();
  const isAgain = first && at - last.at < SOON && distance(first.touch, touch) < REACH;
  last = { at, touch };
  if (!isAgain) first = { at, touch, button, place: button?.place() };
  refused = button && !wasThere(button) ? button : undefined;
}

/** A finger that has moved on, or was taken for scrolling, has pressed nothing. */
export function hearTouchEnd(touch: Touch, isCancelled: boolean) {
  if (first && (isCancelled || distance(first.touch, touch) >= REACH)) first = undefined;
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
