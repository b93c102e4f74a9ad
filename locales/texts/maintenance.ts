/*
 * Holds no rows; in `ROWS`, `COMPOSED_AND_SPARE` alone would override its keys.
 */
import type { Row } from './row';

export const MAINTENANCE = {} satisfies Record<string, Row>;
