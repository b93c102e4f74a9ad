/*
 * Holds no splash screen; the welcome's length is read from `standIns` at each call.
 */
import { standIns } from './stand-ins';

export const holdSplash = () => {};

export const hideSplash = () => {};

export const welcomeMs = () => standIns.welcomeMs;
