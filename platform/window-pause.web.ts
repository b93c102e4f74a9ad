import { standIns } from './stand-ins';

export const windowPauseMs = () => standIns.windowPauseMs;
