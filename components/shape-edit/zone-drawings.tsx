import { twoToneDrawing } from '@/components/widgets/two-tone-drawing';
import { ZoneType } from './zone-rules';

const RING = 'M12 3.5a8.5 8.5 0 1 0 0 17a8.5 8.5 0 1 0 0-17';
const FLOOR = 'M3.5 6h17v12h-17z';
const RAMP = 'M3 18.5h18V7z';
const LEAVES = 'M4 5h5v15H4zM15 5h5v15h-5z';
const LEDGE = 'M3 7h8v11H3z';

export const zoneDrawings = {
  [ZoneType.CLEAN_UP]: twoToneDrawing(FLOOR, `${FLOOR}M8.5 12l2.5 2.5 4.5-5`),
  [ZoneType.FORBIDDEN]: twoToneDrawing(RING, `${RING}M6 6l12 12`),
  [ZoneType.SLOPE]: twoToneDrawing(RAMP, `${RAMP}M5 11l6-3.6M8 6.9l3 .5-.9 2.9`),
  [ZoneType.ENTRANCE]: twoToneDrawing(LEAVES, `${LEAVES}M3 5h18M12 9v7M10.5 10.5L12 9l1.5 1.5`),
  [ZoneType.DROP]: twoToneDrawing(LEDGE, 'M3 7h8v11h10M16 6v7M13.7 10.8L16 13l2.3-2.2'),
};

const PENTAGON = 'M12 3.5l8.5 6.3-3.2 10H6.7l-3.2-10z';
const BOX = 'M3.5 6h17v12h-17z';

export const geometryDrawings = {
  polygon: twoToneDrawing(PENTAGON, PENTAGON),
  rect: twoToneDrawing(BOX, BOX),
  ellipse: twoToneDrawing(RING, RING),
  line: twoToneDrawing(
    'M3 18a2 2 0 1 0 4 0a2 2 0 1 0-4 0M17 6a2 2 0 1 0 4 0a2 2 0 1 0-4 0',
    'M3 18a2 2 0 1 0 4 0a2 2 0 1 0-4 0M17 6a2 2 0 1 0 4 0a2 2 0 1 0-4 0M6.6 16.8L17.4 7.2',
  ),
};
