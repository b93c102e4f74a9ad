/*
 * Holds no rows; its keys would override those of `FOUNDATION`.
 */
import type { Row } from './row';

export const MAPS_AND_DEVICES = {} satisfies Record<string, Row>;
