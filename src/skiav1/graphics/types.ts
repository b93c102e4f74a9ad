/*
 * The records of the map scene. Three spaces meet here: metres (the robot's map, y up), scene units
 * (SCENE_COORDINATE_RESOLUTION a metre, y down) and screen points. Angles are radians; a positive
 * one turns clockwise on the screen.
 */

/** Scene units. */
export interface ScenePoint {
  x: number;
  y: number;
}

/** Metres: where the lower-left corner of a map image lies. */
export interface MapOrigin {
  x: number;
  y: number;
}

export interface ImageSource {
  uri: string;
}

/** How an image is sampled when it is drawn larger or smaller than it is. */
export type ImageFilter = 'nearest' | 'linear';

// Zones, plans and walls

export interface GraphicStyle {
  /** Colour texts: "#RRGGBB", "#RRGGBBAA" or "rgba(r, g, b, a)". */
  fillColor: string;
  strokeColor: string;
  /** Scene units, like every width of the scene. */
  strokeWidth: number;
  selectedStrokeWidth: number;
  selectedStrokeColor: string;
  opacity: number;
  /** Graphics drawn together: the lower lies underneath. */
  order: number;
}

export interface GraphicTransform {
  /** The centre of the graphic; 0 for plans. */
  x: number;
  y: number;
  width: number;
  height: number;
  /** Turns a box or circle about its centre; lines and polygons never turn. */
  rotation: number;
  scaleX: number;
  scaleY: number;
}

/** What a plan keeps beside each of its points, index for index. */
export interface PlanVertexMeta {
  pointId: string;
  pointName: string;
  pointType: number;
  /** Heading, scene radians. */
  angle: number;
  robotId: string | null;
}

/** What a graphic stands for. The scene itself reads the named fields; all others pass through. */
export interface GraphicData {
  entityType?: 'plan' | 'wall';
  planId?: string;
  planType?: number;
  vertexMeta?: PlanVertexMeta[];
  /** The plan's place in a task queue. */
  queueSerialNum?: number;
  /** Zone type: the key into the zone styles. */
  shapeType?: number;
  [field: string]: unknown;
}

interface GraphicBase {
  id: string;
  style: GraphicStyle;
  /** Only `false` hides. */
  visible?: boolean;
  locked?: boolean;
  deletable?: boolean;
  /** Where it comes from: 1 a loaded zone, 2 a plan or wall, 3 a zone made in the scene. */
  layer: number;
  transform?: GraphicTransform;
  data?: GraphicData;
}

interface BoxGeometry {
  /** The unturned box: its top-left corner and size. */
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface RectGraphic extends GraphicBase, BoxGeometry {
  type: 'rect';
}

export interface EllipseGraphic extends GraphicBase, BoxGeometry {
  type: 'ellipse';
}

export interface CircleGraphic extends GraphicBase {
  type: 'circle';
  cx: number;
  cy: number;
  r: number;
}

export interface PolygonGraphic extends GraphicBase {
  type: 'polygon';
  points: ScenePoint[];
  /** Only `false` leaves the outline open. */
  closed?: boolean;
}

export interface LineGraphic extends GraphicBase {
  type: 'line';
  points: ScenePoint[];
}

export type BoxGraphic = RectGraphic | EllipseGraphic;
export type VertexGraphic = PolygonGraphic | LineGraphic;
export type SceneGraphic = BoxGraphic | CircleGraphic | VertexGraphic;
export type GraphicKind = SceneGraphic['type'];

/** Fields to lay over a stored graphic; each replaces the old one whole, `data` too. */
export type GraphicPatch = Partial<SceneGraphic>;

/** The frame of the unturned geometry, scene units. */
export interface GraphicFrame {
  minX: number;
  minY: number;
  width: number;
  height: number;
}

/**
 * A handle of the graphic under edit: "point_" and a vertex index, "midpoint_" and the index of the
 * edge's first vertex, "rotation", or a resize handle.
 */
export type ControlPointId = string;

/** The state of one editing gesture. */
export interface EditContext {
  state: string;
  selectedGraphicId: string | null;
  selectedControlPosition: ControlPointId | null;
  startPoint: ScenePoint | null;
  lastPoint: ScenePoint | null;
  viewportGestureEnabled: boolean;
}

/** The coverage paths of one area plan. */
export interface AreaPathGroup {
  planId: string;
  /** Each an open polyline. */
  paths: ScenePoint[][];
  pathWidth: number;
  planArea: number;
  visible: boolean;
}

// Business points

export interface PointViewModel {
  pointId: string;
  pointName: string;
  pointType: number;
  x: number;
  y: number;
  /** Heading, scene radians. */
  angle: number;
  /** A hidden point keeps its place but shows no icon. */
  visible: boolean;
  locked: boolean;
  deletable: boolean;
  /** Linked elevators, of waiting and riding points in the cloud. */
  elevatorIds?: string[];
  /** Half sizes of a ride-elevator point's assist box, in units that keep their size on the screen. */
  assistWidth?: number;
  assistHeight?: number;
  /** Stands in for whichever of the two is absent. */
  assistRadius?: number;
}

export interface PointSupportedFeatures {
  /** The robot finds its charge pile itself: charging points can't be moved. */
  chargePileDetectSupport: boolean;
}

// The view

export interface Size {
  width: number;
  height: number;
}

/** A scene point p is drawn at translate + rotate(p × scale). */
export interface SceneTransform {
  /** Screen points. */
  translateX: number;
  translateY: number;
  /** Screen points a scene unit. */
  scale: number;
  rotation: number;
}

/** A point on which the view can be centred. */
export interface FollowTarget extends ScenePoint {
  angle: number;
  scale?: number;
  /** `false` keeps the view's rotation; otherwise the heading comes to point to the right. */
  lockRotation?: boolean;
}

/** Where the map image lies, in scene units; the offset is its top-left corner. */
export interface RasterSceneMetrics extends Size {
  offsetX: number;
  offsetY: number;
}

export type SceneMode =
  | 'navigate'
  | 'select'
  | 'editVertex'
  | 'selectPoint'
  | 'editPoint'
  | 'selectPlanning'
  | 'selectStaticPlanning'
  | 'editPlanning';

/** What a tap may do while something is edited. */
export interface SceneInteractionConfig {
  clearShapeSelectionOnBlankTapInEdit: boolean;
  clearPointSelectionOnBlankTapInEdit: boolean;
  clearPlanningSelectionOnBlankTapInEdit: boolean;
  allowSwitchShapeSelectionInEdit: boolean;
  allowSwitchPointSelectionInEdit: boolean;
  allowSwitchPlanningSelectionInEdit: boolean;
}

export type EditCategory = 'shape' | 'point' | 'planning' | 'wall';

/** Which kinds of content hold changes that the screen has not saved. */
export interface EditStatus {
  shapeEdited: boolean;
  pointEdited: boolean;
  planningEdited: boolean;
  wallEdited: boolean;
}

// Images over the map

export interface RasterOverlayItem {
  id: string;
  imageSource: ImageSource;
  /** Metres: the image's lower-left corner. */
  origin?: MapOrigin;
  /** Scene units; an absent one follows from the image's pixels. */
  width?: number;
  height?: number;
  filterMode?: ImageFilter;
  /** The lower lies underneath; absent counts as 0. */
  zIndex?: number;
  /** Only `false` hides. */
  visible?: boolean;
}

/** The image of what a clean job covered. */
export interface JobRasterImage
  extends Pick<RasterOverlayItem, 'width' | 'height' | 'filterMode' | 'zIndex' | 'visible'> {
  id?: string;
  jobImgUrl: string;
  originX: number;
  originY: number;
}
