/*
 * Holds no rows; its keys would override those of `PLANNING_AND_TASKS`.
 */
import type { Row } from './row';

export const RECORDS_AND_SETTINGS = {} satisfies Record<string, Row>;
