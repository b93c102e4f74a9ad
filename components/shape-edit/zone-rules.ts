import { getPolygonToolOptions } from '@/config/robot-features';
import type { TextKey } from '@/locales';
import { crossesItself } from '@/src/skiav1/geometry/self-crossing';
import { isVertexGraphic } from '@/src/skiav1/graphics/graphics';
import type { GraphicKind, SceneGraphic } from '@/src/skiav1/graphics/types';

/** As both backends number them. */
export const ZoneType = {
  FORBIDDEN: 1,
  SLOPE: 2,
  CLEAN_UP: 3,
  /** An automatic gate. */
  ENTRANCE: 5,
  CARPET: 6,
  DROP: 7,
} as const;

export type ZoneGeometry = Exclude<GraphicKind, 'circle'>;

const OUTLINES: readonly ZoneGeometry[] = ['polygon', 'rect'];

/** What a user can draw, in this order, and what a new zone is given unless its robot says more. */
const TOOLS = [
  {
    key: ZoneType.CLEAN_UP,
    label: 't_passable',
    geometries: OUTLINES,
    look: { opacity: 1, baseHeight: 0.1, height: 0.1, colorIndex: '#FFFFFF' },
  },
  {
    key: ZoneType.FORBIDDEN,
    label: 't_forbidden',
    geometries: ['polygon', 'rect', 'ellipse', 'line'],
    look: { opacity: 1, baseHeight: 0.1, height: 0.3, colorIndex: '#FF9191' },
  },
  {
    key: ZoneType.SLOPE,
    label: 't_slope',
    geometries: OUTLINES,
    look: { opacity: 1, baseHeight: 0.1, height: 0.15, colorIndex: '#6495ED' },
  },
  {
    key: ZoneType.ENTRANCE,
    label: 't_entrance',
    geometries: ['rect'],
    look: { opacity: 1, baseHeight: 0.1, height: 0.4, colorIndex: '#D4B8AD' },
  },
  {
    key: ZoneType.DROP,
    label: 't_dropping_zone',
    geometries: OUTLINES,
    look: { opacity: 0.8, baseHeight: 0.1, height: 0.15, colorIndex: '#F6E7BC' },
  },
] as const satisfies readonly {
  key: number;
  label: TextKey;
  geometries: readonly ZoneGeometry[];
  look: { opacity: number; baseHeight: number; height: number; colorIndex: string };
}[];

export type DrawnType = (typeof TOOLS)[number]['key'];

export const zoneTools: readonly { key: DrawnType; label: TextKey }[] = TOOLS;

/** In the order in which they are offered; none for types that nobody knows. */
export const geometriesOf = (type?: number): readonly ZoneGeometry[] =>
  type === ZoneType.CARPET ? OUTLINES : (TOOLS.find(({ key }) => key === type)?.geometries ?? []);

/** What a new zone is given. An empty model stands for the robot last reached on its own network. */
export function newZoneLook(type: DrawnType, robotModel?: string) {
  const { shapeType: _, ...look } = getPolygonToolOptions(robotModel || undefined).findLast(
    ({ shapeType }) => shapeType === type,
  ) ?? { shapeType: type, ...TOOLS.find(({ key }) => key === type)!.look };
  return look;
}

/** Undefined when a zone from a backend has none. */
export const zoneTypeOf = (zone?: SceneGraphic): number | undefined =>
  typeof zone?.data?.shapeType === 'number' ? zone.data.shapeType : undefined;

/** The device that opens a gate, or none. */
export function gateDeviceOf(zone?: SceneGraphic): string | undefined {
  const { realProductId, deviceId } = zone?.data ?? {};
  return [realProductId, deviceId].find((id): id is string => typeof id === 'string' && id !== '');
}

/** What is still wrong with a drawn zone. */
export function whyNotFinished(zone: SceneGraphic): TextKey | undefined {
  if (isVertexGraphic(zone)) {
    const { type, points } = zone;
    if (type === 'polygon' && points.length < 3) return 't_shape_edit_polygon_min_points';
    if (points.length < 2) return 't_shape_edit_line_min_points';
    const isClosed = type === 'polygon' && zone.closed !== false;
    if (crossesItself(points, isClosed)) return 't_shape_edit_self_intersection';
  }
  if (zoneTypeOf(zone) === ZoneType.ENTRANCE && !gateDeviceOf(zone)) {
    return 't_shape_edit_select_entrance_before_save';
  }
}
