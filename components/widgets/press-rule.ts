import type { Touch } from '@/platform/touches';

/** Who presses one spot again so soon means the button that lay there at his first touch, in ms. */
export const SOON = 1000;
/** But for so long after that one at most: who presses on means what lies there by then. */
const LONG = 4000;
/** Nobody sees sooner what has just come, in ms. */
export const UNSEEN = 500;
/** Nor answers anybody sooner what he has seen, in ms. */
export const REACTION = 250;
/** A hurried or gloved finger comes down again so far beside its first touch, in px. */
const REACH = 40;
/** A finger that moves farther scrolls, unless it presses; a button that does lies elsewhere. In px. */
const SLIP = 10;
/** Where a finger drags something that goes, it may lie on for so long, in ms. */
const LINGERS = 10_000;

type Spot = Pick<Touch, 'x' | 'y'>;
type Place = Spot & Pick<DOMRect, 'width' | 'height'>;

/** A button, as far as the rule needs to know it. */
export interface PressTarget {
  /** Since when it can be meant, by the clock that nobody can set: it has come, or got its present meaning. */
  since: number;
  /**
   * Where it takes no touch at once: since when one may answer it all the same, though too early. Whoever
   * then presses it again has seen it.
   */
  answeredSince?: number;
  /** Where it lies now; nothing once it has gone. */
  place(): Place | undefined;
}

interface HeardTouch extends Touch {
  /** As `since`: on a busy phone a while after the touch. */
  heardAt: number;
  /** By the system's clock; nothing while the finger is down. */
  until?: number;
  /** How long before it the last one had ended, in ms. */
  rest: number;
  /** Which touches are on the same spot. */
  isThere(touch: Touch): boolean;
  /** All that lay under the finger, the innermost first. */
  targets: PressTarget[];
  /** Where that one lay. */
  place?: Place;
  /** False if it scrolled. */
  isPress?: boolean;
}

/** The one that says what its followers mean. */
let first: HeardTouch | undefined;
let last: HeardTouch | undefined;

const distance = (a: Spot, b: Spot) => Math.hypot(a.x - b.x, a.y - b.y);

const covers = ({ x, y, width, height }: Place, touch: Touch) =>
  touch.x >= x && touch.y >= y && touch.x < x + width && touch.y < y + height;

const restBetween = (before: HeardTouch | undefined, next: Touch) =>
  before ? Math.max(0, next.at - (before.until ?? before.at)) : Infinity;

/** Hears each touch as it begins, from the innermost button out to the app's root. */
export function hearTouch(touch: Touch, target?: PressTarget) {
  if (touch.at !== last?.at) {
    const rest = restBetween(last, touch);
    const isGoingOn = rest < SOON && last?.isPress !== false && restBetween(first, touch) < LONG;
    const isAgain = isGoingOn && first?.isThere(touch);
    last = {
      ...touch,
      heardAt: performance.now(),
      rest,
      isThere: (next) => distance(next, touch) < REACH,
      targets: [],
      place: target?.place(),
    };
    if (!isAgain) first = last;
  }
  if (target) last.targets.push(target);
}

/** The same for what takes taps and drags by itself, as a map: no finger scrolls there. */
export function hearHold(touch: Touch) {
  hearTouch(touch);
  last!.isPress = true;
}

/** At the first touch: under the finger, or beside what still lies where it was touched. */
function wasThere(
  target: PressTarget,
  since: number,
  { heardAt, targets, place, ...touch }: HeardTouch,
) {
  if (since >= heardAt) return false;
  if (targets.includes(target)) return true;
  const [own, now] = [target.place(), targets[0]?.place()];
  if (own && covers(own, touch)) return false;
  return !place || (!!now && distance(now, place) < SLIP);
}

export function hearTouchEnd(touch: Touch, isCancelled: boolean) {
  if (!last) return;
  last.until = touch.at;
  last.isPress ??= !isCancelled && distance(touch, last) < SLIP;
}

/** By the clock of the touches. */
const now = ({ at, heardAt }: HeardTouch) => at + performance.now() - heardAt;

/** A button goes; a finger that is still down on it won't be heard any more. */
export function hearGone(target: PressTarget) {
  if (last?.until === undefined && last?.targets.includes(target)) last.until = now(last);
}

/**
 * A finger begins to drag what lies in the area: all of that is one spot, pressed for as long as the drag
 * takes. A phone's own touches don't tell, so what is dragged calls the returned function at the end.
 * `isDown`: the finger may still lie there.
 */
export function hearDrag(area: Place) {
  const heardAt = performance.now();
  return (isDown: boolean) => {
    if (!last) return;
    const until = now(last) + (isDown ? LINGERS : 0);
    last = { ...last, heardAt, until, isThere: (touch) => covers(area, touch), isPress: true };
    first = last;
  };
}

/** Whether a press by finger or mouse counts. It comes after its touch, in a browser even after the next. */
export function counts(target: PressTarget, alwaysAfter = Infinity) {
  if (!first || !last || now(last) - (last.until ?? now(last)) > SOON) return true;
  last.isPress = true;
  const { since, answeredSince = since } = target;
  // Under the finger it may have got another meaning.
  if (since >= last.heardAt) return false;
  const isSeen = last.rest >= UNSEEN;
  return last.rest >= alwaysAfter || wasThere(target, isSeen ? answeredSince : since, first);
}
