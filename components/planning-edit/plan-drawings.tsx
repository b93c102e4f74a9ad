/*
 * Builds three two-tone drawings from path strings: each hands over a base shape first and then
 * the same shape with its detail strokes appended.
 */
import { twoToneDrawing } from '@/components/widgets/two-tone-drawing';

const AREA = 'M4 7l9-3 7 6-3 10H6z';
const ENDS = 'M3 18a2 2 0 1 0 4 0a2 2 0 1 0-4 0M17 6a2 2 0 1 0 4 0a2 2 0 1 0-4 0';
const BRICKS = 'M3 6h18v12H3z';

export const areaDrawing = twoToneDrawing(AREA, `${AREA}M8.5 15.5v-6M12 15.5v-8M15.5 15.5v-6`);
export const routeDrawing = twoToneDrawing(ENDS, `${ENDS}M7 18h7a3 3 0 0 0 0-6h-4a3 3 0 0 1 0-6h7`);
export const wallDrawing = twoToneDrawing(
  BRICKS,
  `${BRICKS}M3 10h18M3 14h18M9 6v4M15 6v4M6 10v4M12 10v4M18 10v4M9 14v4M15 14v4`,
);
