import { buildWeb } from '../scripts/bundles.mjs';

export default buildWeb;
