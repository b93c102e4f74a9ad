import { metresToScene, sceneToMetres } from '../geometry/units';
import { createClientId } from '../graphics/ids';
import { DEFAULT_STYLE, SHAPE_STYLE, type ShapeStyles } from '../graphics/styles';
import type { GraphicData, GraphicKind, SceneGraphic } from '../graphics/types';
import { coordinateText, cornersToBox, frameTransform, outlineOf } from './outlines';
import type {
  BackendPosition,
  BackendShape,
  CloudBackendShape,
  CloudMapShapeEntity,
  CloudShapeRecord,
  RobotBackendShape,
  RobotMapShapeEntity,
  RobotShapeRecord,
} from './types';

export interface ShapeConverters<Entity, Shape, Saved> {
  mapShapeEntityToBackendShape(entity: Entity): Shape;
  /** `styles` is by zone type; `resolution` is in scene units a metre. */
  backendToGraphic(
    shape: Shape,
    styles?: ShapeStyles,
    resolution?: number,
  ): { graphic: SceneGraphic };
  /** The record to save; `extra` is laid over what the graphic's data holds. */
  graphicToBackend(
    graphic: SceneGraphic,
    extra?: Record<string, unknown>,
    resolution?: number,
  ): Saved;
}

const KINDS: Record<number, 'rect' | 'ellipse' | 'line'> = { 2: 'rect', 3: 'ellipse', 4: 'line' };

/** How both backends number the geometries. */
export const GEOMETRY_CODES: Record<GraphicKind, number> = {
  polygon: 1,
  rect: 2,
  ellipse: 3,
  circle: 3,
  line: 4,
};

/** "12" becomes 12; what does not read as a number, as "#FF9191", stays. */
const readColorIndex = (value: BackendShape['colorIndex']) => {
  const number = Number(value);
  return Number.isNaN(number) ? value : number;
};

// Named one by one: a field that the backend left out stays in the data as undefined, and so is
// left out again when the zone is saved.
const sharedFields = (entity: CloudMapShapeEntity | RobotMapShapeEntity) => ({
  shapeId: entity.shapeId,
  mapId: entity.mapId,
  shapeName: entity.shapeName,
  createdBy: entity.createdBy,
  pointSeq: entity.pointSeq,
  shapeDesc: entity.shapeDesc,
  shapeType: entity.shapeType,
  lastUpdated: entity.lastUpdated,
  baseHeight: entity.baseHeight,
  height: entity.height,
});

function toGraphic(
  shape: BackendShape,
  metres: { x: number; y: number }[],
  data: GraphicData,
  styles: ShapeStyles,
  resolution?: number,
): { graphic: SceneGraphic } {
  const points = metres.map((point) => metresToScene(point, resolution));
  const common = {
    id: shape.shapeId || createClientId('g_'),
    style: styles[shape.shapeType] ?? DEFAULT_STYLE,
    visible: true,
    locked: shape.locked ?? false,
    deletable: shape.deletable ?? true,
    layer: 1,
    transform: frameTransform(points),
    data,
  };
  const type = KINDS[shape.category] ?? 'polygon';
  if (type === 'line') return { graphic: { ...common, type, points } };
  // A box needs two corners: with fewer it is held as the points it has, which draw nothing.
  if (type === 'polygon' || points.length < 2) {
    return { graphic: { ...common, type: 'polygon', points, closed: true } };
  }
  return { graphic: { ...common, type, ...cornersToBox(points) } };
}

/** Whatever can't be drawn as what it is stands there as a polygon, and stays what it is. */
function categoryOf(graphic: SceneGraphic): number {
  const stored = graphic.type === 'polygon' && graphic.data?.category;
  return typeof stored === 'number' ? stored : GEOMETRY_CODES[graphic.type];
}

/** What a saved record holds of fields that the graphic's data lacks. */
const defaults = (graphic: SceneGraphic) => ({
  shapeId: graphic.id,
  mapId: '',
  shapeName: '',
  shapeType: 0,
  createdBy: null,
  shapeDesc: null,
  lastUpdated: new Date().toISOString(),
  baseHeight: 0,
  height: 0,
  colorIndex: null,
  deleted: graphic.visible ? 0 : 1,
});

/** Three numbers a point; one without its y is dropped. */
export function parsePoints(text: string | null | undefined) {
  if (!text) return [];
  const numbers = text.split(',').map(Number);
  const points: BackendPosition[] = [];
  for (let i = 0; i + 1 < numbers.length; i += 3) {
    points.push({ x: numbers[i]!, y: numbers[i + 1]!, z: numbers[i + 2] || 0 });
  }
  return points;
}

export const cloudShapeConverters: ShapeConverters<
  CloudMapShapeEntity,
  CloudBackendShape,
  CloudShapeRecord
> = {
  mapShapeEntityToBackendShape: (entity) => ({
    ...sharedFields(entity),
    points: entity.points,
    category: entity.point_type,
    realProductId: entity.realProductId ?? null,
    maps: entity.maps ?? null,
    colorIndex: readColorIndex(entity.colorIndex),
  }),

  backendToGraphic(shape, styles = SHAPE_STYLE, resolution) {
    const { shapeId: _, ...data } = shape;
    return toGraphic(shape, parsePoints(shape.points), data, styles, resolution);
  },

  graphicToBackend(graphic, extra, resolution) {
    const points = outlineOf(graphic).map((point) => sceneToMetres(point, resolution));
    return {
      ...defaults(graphic),
      point_type: categoryOf(graphic),
      pointreq: points,
      realProductId: null,
      maps: null,
      ...graphic.data,
      ...extra,
      points: coordinateText(points),
    };
  },
};

export const robotShapeConverters: ShapeConverters<
  RobotMapShapeEntity,
  RobotBackendShape,
  RobotShapeRecord
> = {
  mapShapeEntityToBackendShape: (entity) => {
    const { colorIndex, realProductId } = entity;
    const isBlank = String(colorIndex ?? '').trim() === '';
    return {
      ...sharedFields(entity),
      points: entity.points,
      category: entity.category,
      // Null is no value here: saved again, it becomes the robot's own "".
      ...(realProductId !== null && { realProductId }),
      colorIndex: isBlank ? null : readColorIndex(colorIndex),
    };
  },

  backendToGraphic(shape, styles = SHAPE_STYLE, resolution) {
    const { shapeId: _, points, ...data } = shape;
    return toGraphic(shape, points ?? [], data, styles, resolution);
  },

  graphicToBackend(graphic, extra, resolution) {
    const points: BackendPosition[] = outlineOf(graphic).map((point) =>
      sceneToMetres(point, resolution),
    );
    return {
      ...defaults(graphic),
      category: categoryOf(graphic),
      realProductId: '',
      ...graphic.data,
      ...extra,
      points,
      pointSeq: coordinateText(points),
      locked: graphic.locked,
      deletable: graphic.deletable,
    };
  },
};
