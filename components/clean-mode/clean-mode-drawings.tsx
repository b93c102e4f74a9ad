/*
 * Builds the two-tone drawings for the task modes out of SVG path strings. Small functions place a
 * drop, a star or an air arrow, and each mode joins them to its tool: one for the standard level,
 * or two or three for the forceful one. The table is filled once, when the module loads. A mode or
 * level that isn't in it gets the moving drawing or, for other modes, the knobs.
 */
import { twoToneDrawing } from '@/components/widgets/two-tone-drawing';
import type { TaskModeLevel } from '@/config/robot-features';
import { TASK_MODE } from '@/config/robot-states';

const drawing = (filled: string, lines: string) =>
  twoToneDrawing(filled, lines, { viewBox: '4 4 40 40', lineWidth: 1.8 });

/**
 * From the tip at x, y the curves run round and end where they began, so the shape is closed and
 * can be filled.
 */
const drop = (x: number, y: number) =>
  `M${x} ${y}c2.4 3 3.6 4.8 3.6 6.6a3.6 3.6 0 0 1-7.2 0c0-1.8 1.2-3.6 3.6-6.6`;
const star = (x: number, y: number) =>
  `M${x} ${y}q.8 4 4.8 4.8q-4 .8-4.8 4.8q-.8-4-4.8-4.8q4-.8 4.8-4.8`;
/** Air on its way up. */
const suction = (x: number) => `M${x} 34v7M${x - 2.4} 36.4l2.4-2.4l2.4 2.4`;

const BRUSH = 'M11 31v-3a4 4 0 0 1 4-4h18a4 4 0 0 1 4 4v3z';
const BRISTLES = 'M14 31l-1.6 7M19 31l-.8 7M24 31v7M29 31l.8 7M34 31l1.6 7';
const scrubbing = (drops: string) => drawing(BRUSH + drops, BRUSH + BRISTLES + drops);

const NOZZLE = 'M21 8h6v8l10 10v4H11v-4l10-10z';
const vacuuming = (air: string) => drawing(NOZZLE, NOZZLE + air);

const MOP = 'M10 31v-3a3 3 0 0 1 3-3h22a3 3 0 0 1 3 3v3z';
/**
 * Six waves of 4.67 make 28, the width of the mop from 10 to 38, so the fringe ends under its
 * right edge.
 */
const HANDLE_AND_FRINGE = `M33 7L24 25M10 31v6${'q2.33 3 4.67 0'.repeat(6)}v-6`;
const dustMop = (stars: string) => drawing(MOP + stars, MOP + HANDLE_AND_FRINGE + stars);

const WIDE_BRUSH = 'M8 30v-2a4 4 0 0 1 4-4h24a4 4 0 0 1 4 4v2z';
/**
 * These stay in the left half; the air arrows take the place of the others on the right.
 */
const FEW_BRISTLES = 'M12 30l-1.6 7M16.5 30l-.7 7M21 30v7';
const scrubAndVacuum = (drops: string, air: string) =>
  drawing(WIDE_BRUSH + drops, WIDE_BRUSH + FEW_BRISTLES + drops + air);

const DRAWINGS: Partial<Record<number, Record<TaskModeLevel['icon'], ReturnType<typeof drawing>>>> =
  {
    [TASK_MODE.SCRUBBING]: {
      standard: scrubbing(drop(24, 9)),
      forceful: scrubbing(drop(13, 11) + drop(24, 8) + drop(35, 11)),
    },
    [TASK_MODE.VACUUMING]: {
      standard: vacuuming(suction(24)),
      forceful: vacuuming(suction(15) + suction(24) + suction(33)),
    },
    [TASK_MODE.DUST_MOP]: {
      standard: dustMop(star(16, 10)),
      forceful: dustMop(star(11, 12) + star(22, 7) + star(37, 11)),
    },
    [TASK_MODE.SCRUB_AND_VACUUM]: {
      standard: scrubAndVacuum(drop(24, 10), suction(32)),
      forceful: scrubAndVacuum(drop(17, 10) + drop(31, 10), suction(28.5) + suction(36.5)),
    },
  };

const SCREEN = 'M22 18h12v5H22z';
const moving = drawing(
  SCREEN,
  `M17 36V19a8 8 0 0 1 8-8h6a8 8 0 0 1 8 8v17z${SCREEN}M22 36v3M34 36v3M11 18H6M11 25H8M11 32H6`,
);

/**
 * A circle of radius 4 round x, y, drawn from its top as two half turns.
 */
const knob = (x: number, y: number) => `M${x} ${y - 4}a4 4 0 1 0 0 8a4 4 0 1 0 0-8`;
const KNOBS = knob(18, 14) + knob(31, 24) + knob(20, 34);
const custom = drawing(KNOBS, `${KNOBS}M8 14h6M22 14h18M8 24h19M35 24h5M8 34h8M24 34h16`);

/** A task mode at one of its levels. */
export const cleanModeDrawing = (mode: number, level: TaskModeLevel['icon']) =>
  DRAWINGS[mode]?.[level] ?? (mode === TASK_MODE.MOVING ? moving : custom);
