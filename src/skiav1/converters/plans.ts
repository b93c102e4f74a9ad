/*
 * Converts cleaning plans and virtual walls between backend records in metres and graphics in
 * scene units, in both directions. One factory holds all that the robot's and the cloud's records
 * share and takes a small form object for the rest, so a change in the factory reaches both. On
 * the way in, whatever the scene does not draw is kept in the graphic's `data`; on the way out it
 * is read from there, while places and sizes are calculated anew from the graphic. Graphics that
 * were drawn by hand may lack those data, hence the many fallbacks when writing.
 */
import { angleToQuaternion, quaternionToAngle } from '@/config/point-types';
import { readTime } from '@/lib/parse-time';
import { recordsOf } from '@/lib/values';
import { SCENE_COORDINATE_RESOLUTION } from '../constants';
import { metresToScene, sceneToMetres } from '../geometry/units';
import { isRectGraphic, isVertexGraphic } from '../graphics/graphics';
import { createRandomId } from '../graphics/ids';
import { isAreaPlanType, PLAN_TYPE } from '../graphics/plan-types';
import { isPlanGraphic, isWallGraphic } from '../graphics/plans';
import { CLOUD_WALL_STYLE, PLANNING_STYLE, ROBOT_WALL_STYLE } from '../graphics/styles';
import type {
  GraphicStyle,
  LineGraphic,
  PlanVertexMeta,
  PolygonGraphic,
  RectGraphic,
  SceneGraphic,
} from '../graphics/types';
import { convertEach } from './each';
import { boxToCorners, coordinateText, cornersToBox, frameTransform } from './outlines';
import { hasPlace } from './points';
import type { BackendTime, PlanGraphicData, PlanningDto, WallDto, WallGraphicData } from './types';

/** What both forms write of a plan; the cloud's adds the other fields. */
type WrittenPlan = Partial<PlanningDto> &
  Pick<
    PlanningDto,
    'planId' | 'mapId' | 'mapName' | 'planName' | 'planType' | 'planDesc' | 'points'
  >;

/** Every operation takes the scene units a metre as an optional last argument. */
export interface PlanConverters {
  PLANNING_STYLE: GraphicStyle;
  WALL_STYLE: GraphicStyle;
  /** Leaves out vertices without a place. */
  backendPlanningToGraphic(plan: PlanningDto, resolution?: number): PolygonGraphic | LineGraphic;
  /** Throws for a wall of fewer than three corners. */
  backendWallToGraphic(wall: WallDto, resolution?: number): RectGraphic;
  /** The plan first, then its walls; a broken one is left out. */
  backendPlanningToGraphics(
    plan: PlanningDto,
    walls: WallDto[],
    resolution?: number,
  ): SceneGraphic[];
  /** Throws for any graphic that is not a plan. */
  planningGraphicToBackend(graphic: SceneGraphic, resolution?: number): WrittenPlan;
  /** Throws for any graphic that is not a wall. */
  wallGraphicToBackend(graphic: SceneGraphic, resolution?: number): WallDto;
  /** Skips what is neither plan nor wall. */
  planningGraphicsToBackend(
    graphics: SceneGraphic[],
    resolution?: number,
  ): { planning: WrittenPlan[]; walls: WallDto[] };
}

/** All that the cloud's and the robot's records do not share. */
interface PlanForm {
  wallStyle: GraphicStyle;
  /**
   * Decides what a field missing from the record becomes in the graphic.
   */
  readVertex(vertex: PlanVertexMeta): PlanVertexMeta;
  readTime(time: BackendTime | undefined): BackendTime | undefined;
  /** Names a vertex that was added without any record of its own. */
  nameVertex(index: number): Pick<PlanVertexMeta, 'pointId' | 'pointName'>;
  /**
   * Spread last into the written plan, so a field given here wins over a shared one of the same
   * name.
   */
  planFields(graphic: SceneGraphic, data: Partial<PlanGraphicData>): Partial<PlanningDto>;
  /** `width`: of the wall, in metres. */
  wallExpansion(data: Partial<WallGraphicData>, width: number): number;
}

const now = () => new Date().toISOString();

/**
 * Visibility alone carries the deletion back: a hidden graphic is written as deleted, whatever its
 * record said when it was read.
 */
const deletedFlag = (graphic: SceneGraphic) => (graphic.visible ? 0 : 1);

export const getPlanningGraphicType = (planType: number) =>
  isAreaPlanType(planType) ? 'polygon' : 'line';

/** `x` and `y`: the rectangle's centre, scene units. */
export function createWallDtoFromSceneRect(
  x: number,
  y: number,
  width: number,
  height: number,
  rotation: number,
  index: number,
  resolution: number,
): WallDto {
  // The box as it lies before turning; the corners are then turned about its centre. An unturned
  // 80 by 30 around (0, 0) starts at (-40, -15), which at 10 units a metre is (-4, 1.5) in metres.
  const box = { x: x - width / 2, y: y - height / 2, width, height };
  const points = boxToCorners(box, rotation, { x, y }).map((p) => sceneToMetres(p, resolution));
  // `planId` is a fresh random id and refers to no existing plan. `index` counts from 0 and the
  // name from 1.
  return {
    wallId: createRandomId(`wall_${index}`),
    planId: createRandomId('plan_ref'),
    wallName: `虚拟墙${index + 1}`,
    createdBy: null,
    pointSeq: coordinateText(points),
    wallDesc: null,
    expansion: 0.5,
    lastUpdated: now(),
    points,
    deleted: 0,
  };
}

function planConverters(form: PlanForm): PlanConverters {
  const planToGraphic: PlanConverters['backendPlanningToGraphic'] = (plan, resolution) => {
    // Filtered once, before both `vertexMeta` and `points` are made from it: the two lists are
    // matched by index later, and a vertex left out of only one would give all those after it the
    // wrong record.
    const vertices = recordsOf(plan.points).filter(hasPlace);
    const data: PlanGraphicData = {
      source: 'planning',
      entityType: 'plan',
      mapId: plan.mapId,
      mapName: plan.mapName,
      planId: plan.planId,
      planName: plan.planName,
      planType: plan.planType,
      planDesc: plan.planDesc,
      lastUpdated: form.readTime(plan.lastUpdated),
      createdBy: plan.createdBy,
      deleted: plan.deleted,
      vertexMeta: vertices.map(({ pointId, pointName, pointType, orientation, robotId }) =>
        form.readVertex({
          pointId,
          pointName,
          pointType,
          angle: quaternionToAngle(orientation),
          robotId,
        }),
      ),
    };
    // The place of a plan lies in `points` alone: its transform is made from no points, and
    // writing it back never reads it. Only a `deleted` of exactly 1 hides the plan; a missing one
    // leaves it visible.
    const common = {
      id: plan.planId,
      style: PLANNING_STYLE,
      visible: plan.deleted !== 1,
      locked: false,
      deletable: true,
      layer: 2,
      transform: frameTransform([]),
      data,
      points: vertices.map((point) => metresToScene(point.position, resolution)),
    };
    return getPlanningGraphicType(plan.planType) === 'polygon'
      ? { ...common, type: 'polygon', closed: true }
      : { ...common, type: 'line' };
  };

  const wallToGraphic: PlanConverters['backendWallToGraphic'] = (wall, resolution) => {
    // Two corners would give a box as well, but with a height guessed from the frame around them.
    // In a list the error costs only this wall, while a direct caller has to catch it.
    if (wall.points.length < 3) throw new Error(`Wall ${wall.wallId} has fewer than three corners`);
    const data: WallGraphicData = {
      source: 'planning',
      entityType: 'wall',
      planId: wall.planId,
      wallId: wall.wallId,
      wallName: wall.wallName,
      wallDesc: wall.wallDesc,
      pointSeq: wall.pointSeq,
      expansion: wall.expansion,
      lastUpdated: form.readTime(wall.lastUpdated),
      createdBy: wall.createdBy,
      deleted: wall.deleted,
    };
    // Position, size and transform all come from the corners. Scene corners (0, 0), (80, 0), (80,
    // -30), (0, -30) give width 80, height 30, centre (40, -15) and so x 0, y -30, without
    // rotation.
    return {
      id: wall.wallId,
      type: 'rect',
      ...cornersToBox(wall.points.map((corner) => metresToScene(corner, resolution))),
      style: form.wallStyle,
      visible: wall.deleted !== 1,
      locked: false,
      deletable: true,
      layer: 2,
      data,
    };
  };

  const graphicToPlan: PlanConverters['planningGraphicToBackend'] = (graphic, resolution) => {
    // Both must hold: the tag says that the data are those of a plan, the shape that there are
    // points to write.
    if (graphic.data?.entityType !== 'plan' || !isVertexGraphic(graphic)) {
      throw new Error(`图元 ${graphic.id} 不是可序列化的规划图元`);
    }
    const data = graphic.data as Partial<PlanGraphicData>;
    // For a graphic whose data name no type. The check below asks for a number, not for a truthy
    // value, because 0 is a type of its own.
    const drawnType = graphic.type === 'polygon' ? PLAN_TYPE.DRAW_AREA : PLAN_TYPE.DRAW_LINE;
    const mapId = data.mapId ?? '';
    return {
      planId: data.planId ?? graphic.id,
      mapId,
      mapName: data.mapName ?? '',
      planName: data.planName ?? `规划_${graphic.id}`,
      planType: typeof data.planType === 'number' ? data.planType : drawnType,
      planDesc: data.planDesc ?? null,
      points: graphic.points.map((point, index) => {
        // Matched by position in the list. A point appended at the end finds no record and is
        // named by the form; one inserted or removed in between needs the same change in
        // `vertexMeta`, or the later vertices take over their neighbours' records.
        const vertex = data.vertexMeta?.[index] ?? {
          ...form.nameVertex(index),
          pointType: 0,
          angle: 0,
          robotId: null,
        };
        return {
          pointId: vertex.pointId,
          mapId,
          pointName: vertex.pointName,
          pointType: vertex.pointType,
          position: sceneToMetres(point, resolution),
          orientation: angleToQuaternion(vertex.angle),
          robotId: vertex.robotId,
        };
      }),
      ...form.planFields(graphic, data),
    };
  };

  // The default is needed here because the width is divided by the resolution directly; elsewhere
  // an undefined one is simply passed on to the conversion of points.
  const graphicToWall: PlanConverters['wallGraphicToBackend'] = (
    graphic,
    resolution = SCENE_COORDINATE_RESOLUTION,
  ) => {
    if (graphic.data?.entityType !== 'wall' || !isRectGraphic(graphic)) {
      throw new Error(`图元 ${graphic.id} 不是可序列化的虚拟墙矩形图元`);
    }
    const data = graphic.data as Partial<WallGraphicData>;
    const { transform } = graphic;
    // Turns about the transform's centre, even where that is not the middle of the box. Without a
    // transform the box's own centre and no rotation apply.
    const points = boxToCorners(graphic, transform?.rotation ?? 0, transform).map((corner) =>
      sceneToMetres(corner, resolution),
    );
    // `pointSeq` is built from the new corners, not taken from the data, so that text and list
    // agree after the wall was moved. The time is the one that was read; only a wall without any
    // gets the current one.
    return {
      wallId: data.wallId ?? graphic.id,
      planId: data.planId ?? '',
      wallName: data.wallName ?? `虚拟墙_${graphic.id}`,
      createdBy: data.createdBy ?? null,
      pointSeq: coordinateText(points),
      wallDesc: data.wallDesc ?? null,
      expansion: form.wallExpansion(data, graphic.width / resolution),
      lastUpdated: data.lastUpdated ?? now(),
      points,
      deleted: deletedFlag(graphic),
    };
  };

  return {
    PLANNING_STYLE,
    WALL_STYLE: form.wallStyle,
    backendPlanningToGraphic: planToGraphic,
    backendWallToGraphic: wallToGraphic,
    // The plan is converted outside `convertEach`, so an error in it reaches the caller, while a
    // wall that fails is logged and skipped.
    backendPlanningToGraphics: (plan, walls, resolution) => [
      planToGraphic(plan, resolution),
      ...convertEach(walls, (wall) => wallToGraphic(wall, resolution)),
    ],
    planningGraphicToBackend: graphicToPlan,
    wallGraphicToBackend: graphicToWall,
    // Sorted before converting, as both converters throw for a graphic of another kind. The order
    // within each list stays that of the graphics.
    planningGraphicsToBackend: (graphics, resolution) => ({
      planning: graphics.filter(isPlanGraphic).map((graphic) => graphicToPlan(graphic, resolution)),
      walls: graphics.filter(isWallGraphic).map((graphic) => graphicToWall(graphic, resolution)),
    }),
  };
}

export const robotPlanConverters = planConverters({
  wallStyle: ROBOT_WALL_STYLE,
  // Missing ids and names become empty text and a missing robot null, so these fields are never
  // undefined in the graphic or in what is written back.
  readVertex: (vertex) => ({
    ...vertex,
    pointId: vertex.pointId ?? '',
    pointName: vertex.pointName ?? '',
    robotId: vertex.robotId ?? null,
  }),
  readTime: (time) => time,
  nameVertex: (index) => ({ pointId: '', pointName: `point_name${index + 1}` }),
  // A robot's plan consists of the shared fields only: no time, no flag for deletion.
  planFields: () => ({}),
  // The robot reads the wall's width under this name.
  wallExpansion: (_, width) => width,
});

export const cloudPlanConverters = planConverters({
  wallStyle: CLOUD_WALL_STYLE,
  readVertex: (vertex) => vertex,
  // One odd time must not keep a whole map from showing: an unreadable one stays as it is.
  readTime: (time) => (time ? (readTime(time)?.toISOString() ?? time) : undefined),
  // The id is not stored in the graphic: writing the same added vertex twice gives it two
  // different ids.
  nameVertex: (index) => ({
    pointId: createRandomId(`plan_point_${index}`),
    pointName: `规划点${index + 1}`,
  }),
  // The first three come straight from the data and stay undefined where those lack them.
  planFields: (graphic, data) => ({
    mapInfo: data.mapInfo,
    virtualWalls: data.virtualWalls,
    robotId: data.robotId,
    lastUpdated: data.lastUpdated ?? now(),
    createdBy: data.createdBy ?? null,
    deleted: deletedFlag(graphic),
  }),
  // An expansion of 0 is kept; only a missing one becomes 0.5.
  wallExpansion: (data) => data.expansion ?? 0.5,
});

/** The cloud screens' names for the conversion of bare points. */
export const backendPointsToScenePoint = metresToScene;
/**
 * The callback passes the resolution on explicitly: given to `map` directly, `metresToScene` would
 * get each point's index as its resolution.
 */
export const backendPointsToScenePoints = (
  points: { x: number; y: number }[],
  resolution: number,
) => points.map((point) => metresToScene(point, resolution));
