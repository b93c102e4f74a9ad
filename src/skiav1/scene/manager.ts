import { scheduleOnUI } from 'react-native-worklets';
import { EventEmitter } from '@/lib/emitter';
import { useLiveOverlayStore } from '@/stores/live-overlay-store';
import { DEFAULT_GRID_SPACING, DEFAULT_MAP_ORIGIN } from '../constants';
import {
  createMockPlanningScene,
  createRandomPlanningScene,
  createTestAreaPathGroupsFromPlanningGraphics,
} from '../dev/test-scenes';
import { screenToScene } from '../geometry/coordinates';
import { getVertexIndex, hitTestControlPoint } from '../geometry/handles';
import { isVertexGraphic } from '../graphics/graphics';
import { createClientId } from '../graphics/ids';
import { DEFAULT_STYLE } from '../graphics/styles';
import type {
  AreaPathGroup,
  ControlPointId,
  EditCategory,
  EditStatus,
  FollowTarget,
  GraphicData,
  GraphicPatch,
  ImageFilter,
  ImageSource,
  JobRasterImage,
  MapOrigin,
  PointViewModel,
  RasterOverlayItem,
  RasterSceneMetrics,
  SceneGraphic,
  SceneInteractionConfig,
  SceneMode,
  ScenePoint,
  SceneTransform,
  Size,
  VertexGraphic,
} from '../graphics/types';
import { createEditMutables, createPlanningEditMutables } from './edit-values';
import { createJobRasterOverlayItem } from './job-overlay';
import { getSceneLayer, isPlanningMode, isStaticPlanningMode } from './modes';
import {
  DEFAULT_SCENE_INTERACTION_CONFIG,
  getNextGridSpacing,
  resolveSceneInteractionConfig,
} from './settings';
import {
  type GraphicsState,
  useCleanAreaOverlayStore,
  useEditStatusStore,
  useGraphicsStore,
  useMapStore,
  usePlanningStaticLayerStore,
  usePlanningStore,
  usePointStore,
} from './stores';
import { appendVertex, removePlanVertex, turnPlanVertex, without } from './vertices';
import {
  getFitToRasterTransform,
  getFollowTransform,
  getRasterSceneMetrics,
} from './view-geometry';
import { commitView, createFitValues, createViewValues, START_VIEW } from './view-values';

/** Screen points: the side of a new rectangle or ellipse. */
const NEW_BOX_SIDE = 100;

/** Where the layers keep what is selected and drawn. */
const layerStores = { shape: useGraphicsStore, point: usePointStore, planning: usePlanningStore };

const find = (graphics: SceneGraphic[], id: string | null) =>
  graphics.find((graphic) => graphic.id === id);

/** What is being drawn, or else what is selected. */
const findEdited = ({ graphics, drawingGraphicId, selectedId }: GraphicsState) =>
  find(graphics, drawingGraphicId ?? selectedId);

const isWall = (graphic: SceneGraphic) => graphic.data?.entityType === 'wall';

/** What every zone made in the scene starts with. */
const newZone = () => ({
  id: createClientId('g_'),
  style: { ...DEFAULT_STYLE, selectedStrokeColor: 'rgba(100, 149, 237, 0.64)' },
  visible: true,
  locked: false,
  layer: 3,
});

/**
 * Through this one object every screen drives the map scene; the content itself stands in the
 * stores. Set the scene up under a claim (`claimScene`).
 *
 * Events: "layer:activate" and "layer:deactivate", each with the `SceneLayer`.
 */
export class SceneManager extends EventEmitter {
  readonly view = createViewValues();
  private readonly fit = createFitValues();

  readonly translateX = this.view.translateX;
  readonly translateY = this.view.translateY;
  readonly scale = this.view.scale;
  readonly rotation = this.view.rotation;
  readonly translateTransform = this.view.translateTransform;
  readonly scaleRotateTransform = this.view.scaleRotateTransform;
  /** False while a new map image waits to be fitted; the scene is hidden until then. */
  readonly initialFitReady = this.fit.initialFitReady;

  readonly graphicEditMutables = createEditMutables();
  readonly planningEditMutables = createPlanningEditMutables();

  /** Screen points. */
  containerSize: Size = { width: 0, height: 0 };
  /** Pixels. */
  rasterImageSize: Size | null = null;
  rasterMetrics: RasterSceneMetrics | null = null;
  initialSceneTransform: SceneTransform | null = null;
  pendingInitialFit = false;
  sceneInteractionConfig: SceneInteractionConfig;

  private imageNumber = 0;

  constructor(options: { interactionConfig?: Partial<SceneInteractionConfig> } = {}) {
    super();
    this.sceneInteractionConfig = resolveSceneInteractionConfig(options.interactionConfig);
  }

  // What the scene holds now

  get imageSource() {
    return useMapStore.getState().imageSource;
  }
  get mapOrigin() {
    return useMapStore.getState().mapOrigin;
  }
  get mode() {
    return useMapStore.getState().mode;
  }
  get gridVisible() {
    return useMapStore.getState().gridVisible;
  }
  get gridSpacing() {
    return useMapStore.getState().gridSpacing;
  }
  get anchorVisible() {
    return useMapStore.getState().anchorVisible;
  }
  get filterMode() {
    return useMapStore.getState().filterMode;
  }
  get graphics() {
    return useGraphicsStore.getState().graphics;
  }
  get selectedId() {
    return useGraphicsStore.getState().selectedId;
  }
  get drawingGraphicId() {
    return useGraphicsStore.getState().drawingGraphicId;
  }
  get selectedControlPoint() {
    return useGraphicsStore.getState().selectedControlPoint;
  }
  get planningGraphics() {
    return usePlanningStore.getState().graphics;
  }
  get selectedPlanningId() {
    return usePlanningStore.getState().selectedId;
  }
  get drawingPlanningId() {
    return usePlanningStore.getState().drawingGraphicId;
  }
  get selectedPlanningControlPoint() {
    return usePlanningStore.getState().selectedControlPoint;
  }
  get selectedPlanningGraphic() {
    return find(this.planningGraphics, this.selectedPlanningId);
  }
  get businessPoints() {
    return usePointStore.getState().points;
  }
  get selectedPointId() {
    return usePointStore.getState().selectedPointId;
  }
  get cleanAreaOverlayItems() {
    return useCleanAreaOverlayStore.getState().items;
  }
  get robotVisible() {
    return useLiveOverlayStore.getState().visible;
  }
  get editStatus(): EditStatus {
    const { shapeEdited, pointEdited, planningEdited, wallEdited } = useEditStatusStore.getState();
    return { shapeEdited, pointEdited, planningEdited, wallEdited };
  }
  get interactionConfig() {
    return { ...this.sceneInteractionConfig };
  }

  // The view

  getSceneTransform(): SceneTransform {
    return {
      translateX: this.translateX.get(),
      translateY: this.translateY.get(),
      scale: this.scale.get(),
      rotation: this.rotation.get(),
    };
  }

  /** Takes effect on the UI thread: a read right after may still give the old view. */
  commitSceneTransform(transform: SceneTransform, markInitialFitReady = false) {
    const { translateX, translateY, scale, rotation } = transform;
    const fittedImage = markInitialFitReady ? this.imageNumber : null;
    scheduleOnUI(
      commitView,
      this.view,
      this.fit,
      translateX,
      translateY,
      scale,
      rotation,
      fittedImage,
    );
  }

  setSceneTransform(transform: SceneTransform, options?: { rememberAsInitial?: boolean }) {
    const rememberAsInitial = Boolean(options?.rememberAsInitial);
    this.commitSceneTransform(transform, rememberAsInitial);
    if (rememberAsInitial) {
      this.initialSceneTransform = transform;
      this.pendingInitialFit = false;
    }
  }

  /** False when the size of the view or of the image is not known yet. */
  fitRasterToViewport(rememberAsInitial = false): boolean {
    const { containerSize: box, rasterMetrics: map } = this;
    if (!map || Math.min(box.width, box.height, map.width, map.height) <= 0) return false;
    this.setSceneTransform(getFitToRasterTransform(box, map), { rememberAsInitial });
    return true;
  }

  ensureInitialRasterFit() {
    if (this.pendingInitialFit) this.fitRasterToViewport(true);
  }

  setContainerSize(size: Size) {
    this.containerSize = size;
    this.ensureInitialRasterFit();
  }

  /**
   * The map image's size in pixels. `source` names the image that was loaded: one that the scene
   * no longer shows is ignored.
   */
  setRasterImageSize(width: number, height: number, source = this.imageSource) {
    if (source !== this.imageSource) return;
    this.rasterImageSize = { width, height };
    this.rasterMetrics = getRasterSceneMetrics(width, height, this.mapOrigin);
    this.ensureInitialRasterFit();
  }

  /** The map image can't be loaded: the scene is shown without it. */
  setRasterImageFailed(source = this.imageSource) {
    if (source !== this.imageSource || !this.pendingInitialFit) return;
    this.pendingInitialFit = false;
    this.initialFitReady.set(true);
  }

  /** The view stays where it is. */
  setSceneMapOrigin(origin: MapOrigin) {
    useMapStore.getState().setSceneMapOrigin(origin);
    if (this.rasterImageSize) {
      const { width, height } = this.rasterImageSize;
      this.rasterMetrics = getRasterSceneMetrics(width, height, origin);
    }
  }

  /**
   * Hides the scene until the image has been fitted to the view; null shows it at once. Every call
   * loads the image, also the same one again.
   */
  setSceneImageSource(imageSource: ImageSource | null, origin: MapOrigin = this.mapOrigin) {
    useMapStore.setState({ mapOrigin: origin, imageSource: imageSource && { ...imageSource } });
    this.forgetRaster();
    this.pendingInitialFit = imageSource !== null;
    this.imageNumber += 1;
    this.fit.imageNumber.set(this.imageNumber);
    this.initialFitReady.set(imageSource === null);
  }

  private forgetRaster() {
    this.rasterMetrics = null;
    this.rasterImageSize = null;
    this.initialSceneTransform = null;
  }

  resetSceneView() {
    if (this.initialSceneTransform) this.setSceneTransform(this.initialSceneTransform);
    else this.fitRasterToViewport();
  }

  followTarget(target: FollowTarget) {
    if (this.containerSize.width <= 0 || this.containerSize.height <= 0) return;
    this.setSceneTransform(
      getFollowTransform(this.containerSize, target, this.getSceneTransform()),
    );
  }

  _screenToScene(screenX: number, screenY: number) {
    const { translateX, translateY, scale, rotation } = this.getSceneTransform();
    return screenToScene(screenX, screenY, scale, rotation, translateX, translateY);
  }

  /** The scene point under the centre of the view, where the cross stands. */
  private get centre(): ScenePoint {
    const { width, height } = this.containerSize;
    const { sceneX, sceneY } = this._screenToScene(width / 2, height / 2);
    return { x: sceneX, y: sceneY };
  }

  // Modes

  /** Leaving a layer forgets what was selected and drawn in it. */
  setMode(next: SceneMode) {
    const previous = this.mode;
    if (next === previous) return;

    const staticLayer = usePlanningStaticLayerStore.getState();
    if (isStaticPlanningMode(previous) || next === 'editPlanning') {
      staticLayer.setSelectedPlanId(null);
    }
    if (isStaticPlanningMode(next)) usePlanningStore.getState().resetEditState();

    const [left, entered] = [getSceneLayer(previous), getSceneLayer(next)];
    if (left && left !== entered) {
      layerStores[left].getState().resetEditState();
      this.emit('layer:deactivate', left);
    }
    useMapStore.getState().setMode(next);
    if (entered && left !== entered) this.emit('layer:activate', entered);
  }

  activateShapeLayer() {
    this.setMode('select');
  }
  activatePointLayer() {
    this.setMode('selectPoint');
  }
  activatePlanningLayer() {
    this.setMode('selectPlanning');
  }
  activateStaticPlanningLayer() {
    this.setMode('selectStaticPlanning');
  }

  // What taps may do. It outlasts the scene: an editing screen sets the flags of its layer.

  setInteractionConfig(partial: Partial<SceneInteractionConfig>) {
    this.sceneInteractionConfig = resolveSceneInteractionConfig({
      ...this.sceneInteractionConfig,
      ...partial,
    });
  }
  setClearShapeSelectionOnBlankTapInEdit(clearShapeSelectionOnBlankTapInEdit: boolean) {
    this.setInteractionConfig({ clearShapeSelectionOnBlankTapInEdit });
  }
  setClearPointSelectionOnBlankTapInEdit(clearPointSelectionOnBlankTapInEdit: boolean) {
    this.setInteractionConfig({ clearPointSelectionOnBlankTapInEdit });
  }
  setClearPlanningSelectionOnBlankTapInEdit(clearPlanningSelectionOnBlankTapInEdit: boolean) {
    this.setInteractionConfig({ clearPlanningSelectionOnBlankTapInEdit });
  }
  setAllowSwitchShapeSelectionInEdit(allowSwitchShapeSelectionInEdit: boolean) {
    this.setInteractionConfig({ allowSwitchShapeSelectionInEdit });
  }
  setAllowSwitchPointSelectionInEdit(allowSwitchPointSelectionInEdit: boolean) {
    this.setInteractionConfig({ allowSwitchPointSelectionInEdit });
  }
  setAllowSwitchPlanningSelectionInEdit(allowSwitchPlanningSelectionInEdit: boolean) {
    this.setInteractionConfig({ allowSwitchPlanningSelectionInEdit });
  }
  resetInteractionConfig() {
    this.sceneInteractionConfig = { ...DEFAULT_SCENE_INTERACTION_CONFIG };
  }

  // What is shown

  setGridVisible(visible: boolean) {
    useMapStore.getState().setGridVisible(visible);
  }
  setGridSpacing(spacing: number) {
    useMapStore.getState().setGridSpacing(spacing);
  }
  cycleGridSpacing() {
    this.setGridSpacing(getNextGridSpacing(this.gridSpacing));
  }
  setAnchorVisible(visible: boolean) {
    useMapStore.getState().setAnchorVisible(visible);
  }
  setFilterMode(filter: ImageFilter) {
    useMapStore.getState().setFilterMode(filter);
  }
  /** The robot's own network alone: cloud screens switch the cloud's live overlay themselves. */
  setRobotVisible(visible: boolean) {
    useLiveOverlayStore.getState().setVisible(visible);
  }
  setSceneMapInfo(mapId: string, mapName = '') {
    useMapStore.setState({ sceneMapId: mapId, sceneMapName: mapName });
  }

  // What the screen has not saved

  markEditedCategory(category: EditCategory) {
    useEditStatusStore.getState().markEdited(category);
  }
  clearEditStatus(category: EditCategory) {
    useEditStatusStore.getState().clearEdited(category);
  }
  clearPlanningEditStatus() {
    this.clearEditStatus('planning');
    this.clearEditStatus('wall');
  }
  markPlanningGraphicEdited(graphic?: SceneGraphic | null) {
    if (graphic) this.markEditedCategory(isWall(graphic) ? 'wall' : 'planning');
  }

  // The end of a scene

  resetSceneRuntimeState() {
    this.forgetRaster();
    this.pendingInitialFit = false;
    this.initialFitReady.set(true);
    this.setSceneTransform(START_VIEW);
  }

  /** Empties the scene. Call it under the claim of whoever set the scene up. */
  disposeScene() {
    const zones = useGraphicsStore.getState();
    zones.setGraphics([]);
    zones.resetEditState();
    const plans = usePlanningStore.getState();
    plans.setGraphics([]);
    plans.clearAreaPathGroups();
    plans.resetEditState();
    usePlanningStaticLayerStore.getState().reset();
    const points = usePointStore.getState();
    points.setPoints([]);
    points.resetEditState();

    // One screen leaves the settings of a map recording here for the next.
    const live = useLiveOverlayStore.getState();
    live.clear();
    live.setMapRecordingStatusSnapshot(live.mapRecordingStatusSnapshot);

    useEditStatusStore.getState().resetAllEdited();
    useMapStore.setState({
      mode: 'navigate',
      gridVisible: true,
      gridSpacing: DEFAULT_GRID_SPACING,
      anchorVisible: false,
      filterMode: 'nearest',
      mapOrigin: DEFAULT_MAP_ORIGIN,
      imageSource: null,
      sceneMapId: '',
      sceneMapName: '',
    });
    useCleanAreaOverlayStore.getState().clear();
    this.resetSceneRuntimeState();
  }

  // Zones

  setGraphics(graphics: SceneGraphic[]) {
    useGraphicsStore.getState().setGraphics(graphics);
    this.clearEditStatus('shape');
  }

  /** Each field of the patch replaces the old one whole, `data` too. */
  updateGraphic(id: string, patch: GraphicPatch) {
    if (!find(this.graphics, id)) return;
    useGraphicsStore.getState().updateGraphic(id, patch);
    this.markEditedCategory('shape');
  }

  /** Changes single fields of `data` and keeps the others. */
  updateGraphicData(id: string, fields: GraphicData) {
    if (!find(this.graphics, id)) return;
    useGraphicsStore.getState().updateGraphicData(id, fields);
    this.markEditedCategory('shape');
  }

  setSelectedId(id: string | null) {
    const zones = useGraphicsStore.getState();
    zones.setSelectedId(id);
    if (id === null) zones.setSelectedControlPoint(null);
  }

  setSelectedControlPoint(handle: ControlPointId | null) {
    useGraphicsStore.getState().setSelectedControlPoint(handle);
  }

  /** A zone without vertices yet. Gives its id. */
  startDrawing(kind: 'polygon' | 'line'): string {
    const zone = {
      ...newZone(),
      points: [],
      transform: { x: 0, y: 0, width: 0, height: 0, rotation: 0, scaleX: 1, scaleY: 1 },
    };
    this.addZone(
      kind === 'polygon' ? { ...zone, type: kind, closed: true } : { ...zone, type: kind },
    );
    useGraphicsStore.setState({ drawingGraphicId: zone.id, selectedControlPoint: null });
    return zone.id;
  }

  /** A box of a fixed size on the screen, square to its edges. Gives its id. */
  createGraphicInCenter(type: 'rect' | 'ellipse'): string {
    const { x, y } = this.centre;
    const { scale, rotation } = this.getSceneTransform();
    const side = NEW_BOX_SIDE / scale;
    const size = { width: side, height: side };
    const zone = {
      ...newZone(),
      type,
      x: x - side / 2,
      y: y - side / 2,
      ...size,
      transform: { x, y, ...size, rotation: 0 - rotation, scaleX: 1, scaleY: 1 },
    };
    this.addZone(zone);
    useGraphicsStore.setState({ drawingGraphicId: null });
    return zone.id;
  }

  /** Adds and selects it, and edits it from now on. */
  private addZone(zone: SceneGraphic) {
    const zones = useGraphicsStore.getState();
    zones.addGraphic(zone);
    zones.setSelectedId(zone.id);
    useMapStore.getState().setMode('editVertex');
    this.markEditedCategory('shape');
  }

  addPointToDrawing(point: ScenePoint) {
    const zone = find(this.graphics, this.drawingGraphicId);
    const points = appendVertex(zone, point);
    if (zone && points) this.updateGraphic(zone.id, { points });
  }

  addPointToSelectedGraphic(point: ScenePoint) {
    if (this.drawingGraphicId) return;
    const points = this.appendToZone(find(this.graphics, this.selectedId), point);
    if (points) this.setSelectedControlPoint(`point_${points.length - 1}`);
  }

  addPointToDrawingInCenter() {
    this.appendToZone(findEdited(useGraphicsStore.getState()), this.centre);
  }

  private appendToZone(zone: SceneGraphic | undefined, point: ScenePoint) {
    const points = appendVertex(zone, point);
    if (zone && points) this.setZonePoints(zone.id, points);
    return points;
  }

  /** The edit values get a list of their own: drags change it. */
  private setZonePoints(id: string, points: ScenePoint[]) {
    this.graphicEditMutables.editPoints.set([...points]);
    this.updateGraphic(id, { points });
  }

  finishDrawing() {
    useGraphicsStore.getState().resetEditState();
    usePointStore.getState().resetEditState();
    useMapStore.getState().setMode('select');
  }

  /** The zone being drawn, or else the selected one. */
  deleteSelected() {
    const zones = useGraphicsStore.getState();
    const zone = findEdited(zones);
    if (!zone) return;
    zones.deleteGraphic(zone.id);
    this.markEditedCategory('shape');
    if (zones.selectedId === zone.id) useMapStore.getState().setMode('select');
  }

  /** The selected vertex, or the one under the centre of the view; even the last one. */
  deleteSelectedPoint() {
    const zones = useGraphicsStore.getState();
    const zone = findEdited(zones);
    if (!zone || !isVertexGraphic(zone)) return;
    const index = this.findVertex(zone, zones.selectedControlPoint);
    if (!zone.points[index]) return;
    zones.setSelectedControlPoint(null);
    this.setZonePoints(zone.id, without(zone.points, index));
  }

  /** −1 when neither the handle nor the centre of the view names a vertex. */
  private findVertex(graphic: VertexGraphic, handle: ControlPointId | null): number {
    return getVertexIndex(
      handle?.startsWith('point_')
        ? handle
        : hitTestControlPoint(graphic, this.centre, this.scale.get()),
    );
  }

  // Business points

  setBusinessPoints(points: PointViewModel[]) {
    usePointStore.getState().setPoints(points);
    this.clearEditStatus('point');
  }

  updateBusinessPoint(pointId: string, patch: Partial<PointViewModel>) {
    if (!this.hasPoint(pointId)) return;
    usePointStore.getState().updatePoint(pointId, patch);
    this.markEditedCategory('point');
  }

  deleteBusinessPoint(pointId: string) {
    if (!this.hasPoint(pointId)) return;
    usePointStore.getState().deletePoint(pointId);
    this.markEditedCategory('point');
  }

  private hasPoint(pointId: string) {
    return this.businessPoints.some((point) => point.pointId === pointId);
  }

  selectBusinessPoint(pointId: string | null) {
    usePointStore.getState().setSelectedPointId(pointId);
  }

  /** Gives its id. The caller selects it and switches to editing. */
  createBusinessPointInCenter(
    template: Pick<PointViewModel, 'pointType'> & Partial<PointViewModel>,
  ): string {
    const pointId = createClientId('point_');
    usePointStore.getState().addPoint({
      pointId,
      pointName: template.pointName ?? '',
      pointType: template.pointType,
      ...this.centre,
      angle: this.rotation.get(),
      deletable: template.deletable ?? false,
      visible: template.visible ?? true,
      locked: template.locked ?? false,
    });
    this.markEditedCategory('point');
    return pointId;
  }

  // Plans and virtual walls

  setPlanningGraphics(graphics: SceneGraphic[]) {
    usePlanningStore.getState().setGraphics(graphics);
    this.clearPlanningEditStatus();
  }

  setPlanningAreaPathGroups(groups: AreaPathGroup[]) {
    usePlanningStore.getState().setAreaPathGroups(groups);
  }

  /** Each field of the patch replaces the old one whole, `data` too. */
  updatePlanningGraphic(id: string, patch: GraphicPatch) {
    const graphic = find(this.planningGraphics, id);
    if (!graphic) return;
    usePlanningStore.getState().updateGraphic(id, patch);
    this.markPlanningGraphicEdited(graphic);
  }

  clearPlanningGraphics() {
    const plans = usePlanningStore.getState();
    plans.setGraphics([]);
    plans.clearAreaPathGroups();
    plans.resetEditState();
    if (isPlanningMode(this.mode)) useMapStore.getState().setMode('navigate');
    if (plans.graphics.some(isWall)) this.markEditedCategory('wall');
    if (!plans.graphics.every(isWall)) this.markEditedCategory('planning');
  }

  setSelectedPlanningId(id: string | null) {
    const plans = usePlanningStore.getState();
    plans.setSelectedId(id);
    if (id === null || id !== plans.selectedId) plans.setSelectedControlPoint(null);
  }

  setSelectedPlanningControlPoint(handle: ControlPointId | null) {
    usePlanningStore.getState().setSelectedControlPoint(handle);
  }

  updatePlanningVertexAngle(id: string, index: number, angle: number) {
    const plan = find(this.planningGraphics, id);
    if (!plan || !isVertexGraphic(plan) || !plan.points[index]) return;
    this.updatePlanningGraphic(id, turnPlanVertex(plan, index, angle));
  }

  /** A plan keeps at least two vertices. */
  deletePlanningVertex(id: string, index: number) {
    const plan = find(this.planningGraphics, id);
    if (!plan || !isVertexGraphic(plan) || !plan.points[index] || plan.points.length <= 2) return;
    this.setSelectedPlanningControlPoint(null);
    this.updatePlanningGraphic(id, removePlanVertex(plan, index));
  }

  deleteSelectedPlanningWall() {
    const wall = this.selectedPlanningGraphic;
    if (!wall || !isWall(wall)) return;
    usePlanningStore.getState().deleteGraphic(wall.id);
    this.markEditedCategory('wall');
  }

  /** To the plan being drawn, or else to the selected one. */
  addPlanningPointToDrawing(point: ScenePoint) {
    const plan = findEdited(usePlanningStore.getState());
    const points = appendVertex(plan, point);
    if (!plan || !points) return;
    this.planningEditMutables.editPoints.set([...points]);
    this.updatePlanningGraphic(plan.id, { points });
  }

  addPlanningPointToDrawingInCenter() {
    this.addPlanningPointToDrawing(this.centre);
  }

  /** The selected vertex, or the one under the centre of the view; even the last one. */
  deletePlanningSelectedPoint() {
    const plans = usePlanningStore.getState();
    const plan = findEdited(plans);
    if (!plan || !isVertexGraphic(plan)) return;
    const index = this.findVertex(plan, plans.selectedControlPoint);
    if (!plan.points[index]) return;
    const patch = removePlanVertex(plan, index);
    plans.setSelectedControlPoint(null);
    this.planningEditMutables.editPoints.set([...patch.points]);
    this.updatePlanningGraphic(plan.id, patch);
  }

  loadMockPlanningScene() {
    this.loadTestPlans(createMockPlanningScene(), []);
  }

  loadRandomPlanningScene() {
    const graphics = createRandomPlanningScene();
    this.loadTestPlans(graphics, createTestAreaPathGroupsFromPlanningGraphics(graphics));
  }

  private loadTestPlans(graphics: SceneGraphic[], areaPathGroups: AreaPathGroup[]) {
    this.setPlanningGraphics(graphics);
    this.setPlanningAreaPathGroups(areaPathGroups);
    usePlanningStore.getState().resetEditState();
  }

  // Plans shown for choosing

  setStaticPlanningLayerGraphics(graphics: SceneGraphic[]) {
    usePlanningStaticLayerStore.getState().setGraphics(graphics);
  }
  setStaticPlanningLayerAreaPathGroups(groups: AreaPathGroup[]) {
    usePlanningStaticLayerStore.getState().setAreaPathGroups(groups);
  }
  clearStaticPlanningLayer() {
    usePlanningStaticLayerStore.getState().reset();
  }
  setSelectedStaticPlanningId(id: string | null) {
    usePlanningStaticLayerStore.getState().setSelectedPlanId(id);
  }

  // Images of cleaned areas

  setCleanAreaOverlayItems(items: RasterOverlayItem[]) {
    useCleanAreaOverlayStore.getState().setItems(items);
  }
  setCleanAreaJobImages(images: JobRasterImage[]) {
    this.setCleanAreaOverlayItems(images.map(createJobRasterOverlayItem));
  }
  upsertCleanAreaOverlayItem(item: RasterOverlayItem) {
    useCleanAreaOverlayStore.getState().upsertItem(item);
  }
  removeCleanAreaOverlayItem(id: string) {
    useCleanAreaOverlayStore.getState().removeItem(id);
  }
  clearCleanAreaOverlayItems() {
    useCleanAreaOverlayStore.getState().clear();
  }
}

export const sceneManager = new SceneManager();
