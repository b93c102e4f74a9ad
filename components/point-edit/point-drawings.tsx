/*
 * Builds the symbols for the tool row and the locate button, each from two paths. The second path
 * repeats the first or adds detail to it, such as the pole of the flag.
 */
import { twoToneDrawing } from '@/components/widgets/two-tone-drawing';
import { PointType } from '@/config/point-types';

const BOLT = 'M13.5 3L6 13.5h5L10.5 21 18 10.5h-5z';
/**
 * Starts with an absolute move, as the other shapes do, so paths can simply be joined.
 */
const FLAG = 'M6.5 4.5h12l-3 4 3 4h-12z';
const DROP = 'M12 3c1.8 4 6 6.6 6 11a6 6 0 0 1-12 0c0-4.4 4.2-7 6-11z';
const UP_AND_DOWN = 'M12 3.5l5 6.3H7zM12 20.5l5-6.3H7z';
const CABIN = 'M4 4.5h16v15H4z';

/** The symbols of the map's points. */
export const pointDrawings = {
  [PointType.CHARGING]: twoToneDrawing(BOLT, BOLT),
  [PointType.START]: twoToneDrawing(FLAG, `M6.5 21V4.5${FLAG}`),
  [PointType.WAIT_ELEVATOR]: twoToneDrawing(UP_AND_DOWN, UP_AND_DOWN),
  [PointType.RIDE_ELEVATOR]: twoToneDrawing(
    CABIN,
    `${CABIN}M12 4.5v15M8 8.5l1.6 3H6.4zM16 15.5l1.6-3h-3.2z`,
  ),
  [PointType.WATER_SUPPLY]: twoToneDrawing(DROP, `${DROP}M9 14.5a3 3 0 0 0 3 3`),
};

export const locateDrawing = twoToneDrawing(
  'M12 9a3 3 0 1 0 0 6a3 3 0 1 0 0-6',
  'M12 5a7 7 0 1 0 0 14a7 7 0 1 0 0-14M12 2.5V5M12 19v2.5M2.5 12H5M19 12h2.5M12 9a3 3 0 1 0 0 6a3 3 0 1 0 0-6',
);
