/*
 * Holds no rows; spread last into `ROWS`, it would win shared keys.
 */
import type { Row } from './row';

export const COMPOSED_AND_SPARE = {} satisfies Record<string, Row>;
