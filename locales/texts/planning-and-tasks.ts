/*
 * Holds no rows; its keys would override those of `MAPS_AND_DEVICES`.
 */
import type { Row } from './row';

export const PLANNING_AND_TASKS = {} satisfies Record<string, Row>;
