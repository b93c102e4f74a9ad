/*
 * Jest calls this default export once, before the test files run.
 */
import { buildForRuns } from '../scripts/bundles.mjs';

export default buildForRuns;
