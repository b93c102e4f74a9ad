/*
 * Turns records of planned area paths into groups of scene points, for two kinds of record: one
 * holds its paths as text, the other as lists of points. Both go through one factory and differ
 * only in the reader handed to it, which also converts metres to scene units.
 */
import { textOf } from '@/lib/values';
import { metresToScene } from '../geometry/units';
import type { AreaPathGroup, ScenePoint } from '../graphics/types';
import { convertEach } from './each';
import type { CloudAreaPath, RobotAreaPath } from './types';

/** Every operation takes the scene units a metre as an optional last argument. */
interface AreaPathConverters<Path> {
  backendPlanningAreaPathToGroup(record: Path, resolution?: number): AreaPathGroup;
  backendPlanningAreaPathListToGroups(list: Path[], resolution?: number): AreaPathGroup[];
}

/**
 * Numbers written as text count as 0 too.
 */
const numberOr0 = (value: unknown) => (typeof value === 'number' ? value : 0);

const converters = <Path extends CloudAreaPath | RobotAreaPath>(
  pathsOf: (record: Path, resolution?: number) => ScenePoint[][],
): AreaPathConverters<Path> => {
  const toGroup = (record: Path, resolution?: number): AreaPathGroup => ({
    planId: record.planId,
    paths: pathsOf(record, resolution),
    pathWidth: numberOr0(record.pathWidth),
    planArea: numberOr0(record.planArea),
    visible: true,
  });
  return {
    backendPlanningAreaPathToGroup: toGroup,
    backendPlanningAreaPathListToGroups: (list, resolution) =>
      convertEach(list, (record) => toGroup(record, resolution)),
  };
};

/** The paths of a path text: "#" between paths, three comma-separated numbers (metres) a point. */
export function globalToPoints(path: string | null | undefined, resolution?: number) {
  const text = textOf(path);
  if (!text) return [];
  return text.split('#').map((piece) => {
    const numbers = piece.split(',').map(Number);
    const path: ScenePoint[] = [];
    // Takes the first two of every three numbers: "1,2,0,4,5,0" gives the points (1, 2) and (4,
    // 5). A lone number at the end gets NaN as its y.
    for (let i = 0; i < numbers.length; i += 3) {
      path.push(metresToScene({ x: numbers[i]!, y: numbers[i + 1] ?? Number.NaN }, resolution));
    }
    return path;
  });
}

export const cloudAreaPathConverters = converters<CloudAreaPath>((record, resolution) =>
  globalToPoints(record.path, resolution),
);

/**
 * Drops paths of fewer than two points, which the text reader above keeps.
 */
export const robotAreaPathConverters = converters<RobotAreaPath>((record, resolution) =>
  record.pathPositions
    .map((path) => path.map((point) => metresToScene(point, resolution)))
    .filter((path) => path.length > 1),
);
