import { BackHandler } from 'react-native';
import {
  addBackHandler,
  type BackPressHandler,
  type BackPriority,
  onCovered,
  pressBack,
} from './back-stack';

export { onCovered, pressBack };

let subscription: { remove(): void } | undefined;

/** Android's back key. Returns its own undo. */
export function pushBackHandler(priority: BackPriority, handler: BackPressHandler): () => void {
  // The system asks the newest listener first: stay ahead of the router's.
  subscription?.remove();
  subscription = BackHandler.addEventListener('hardwareBackPress', pressBack);
  return addBackHandler(priority, handler);
}

/** Where the back key leads from a tab. */
export const TAB_BACK: 'firstRoute' | 'none' = 'firstRoute';

export interface HeldScreen {
  isInFront(): boolean;
  mayLeave(): Promise<boolean>;
}

/** On a phone the router knows of every way to leave a screen. */
export const holdHistory =
  (_: HeldScreen): (() => void) =>
  () => {};
