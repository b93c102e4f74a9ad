import { standIns } from './stand-ins';

/** A browser would refuse it to what still has the focus. */
export const covered = (isCovered: boolean) => ({
  'aria-hidden': standIns.screenReader && isCovered,
});
