import type { CleanModeGear } from '@/api/device';
import type { Range } from '@/components/robot-settings/values';
import { TASK_MODE } from '@/config/robot-states';
import type { RobotModel } from '@/config/robots/models';
import { recordsOf } from '@/lib/values';

type Ranges = Partial<Record<RobotModel, Record<string, [min: number, max: number]>>>;

/** By the id of a gear; every other one has five steps. */
const RANGES: Record<string, Ranges> = {
  [TASK_MODE.SCRUBBING]: { Z7Ozi: { 0: [0, 30] }, R9Arov: { 0: [0, 1], 3: [0, 2] } },
  [TASK_MODE.VACUUMING]: { Z7Ozi: { 0: [0, 30] }, R9Arov: { 0: [0, 1] } },
  [TASK_MODE.DUST_MOP]: { Z7Ozi: { 0: [0, 20], 8: [0, 40] } },
};

/** Brush pressures, which robots that know carpets tune more finely while they vacuum. */
const CARPET_GEARS = ['0', '5', '6'];

export function gearRange(
  mode: string,
  model: RobotModel,
  id: string | number,
  knowsCarpets: boolean,
): Range {
  const isFine =
    knowsCarpets && mode === String(TASK_MODE.VACUUMING) && CARPET_GEARS.includes(String(id));
  const [min, max] = isFine ? [0, 40] : (RANGES[mode]?.[model]?.[id] ?? [0, 4]);
  return { min, max, step: 1 };
}

/** The values of the gears that the user has moved, by level and gear. */
export type MovedGears = Readonly<Record<string, Readonly<Record<string, number>>>>;

export const withMoved = (levels: readonly CleanModeGear[], moved: MovedGears): CleanModeGear[] =>
  levels.map((level) => {
    const values = moved[level.id];
    if (!values) return level;
    const vaule = level.vaule.map((gear) => ({ ...gear, value: values[gear.id] ?? gear.value }));
    return { ...level, vaule };
  });

const idsOf = (levels: readonly CleanModeGear[]) =>
  levels.flatMap(({ id, vaule }) => [id, ...recordsOf(vaule).map((gear) => `${id} ${gear.id}`)]);

/** Nobody can take a gear away: an answer that lacks one is none to save by. */
export function hasGearsOf(levels: readonly CleanModeGear[], opened: readonly CleanModeGear[]) {
  const ids = idsOf(levels);
  return idsOf(opened).every((id) => ids.includes(id));
}
