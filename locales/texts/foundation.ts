/*
 * Holds no rows; spread first into `ROWS`, it yields shared keys.
 */
import type { Row } from './row';

export const FOUNDATION = {} satisfies Record<string, Row>;
