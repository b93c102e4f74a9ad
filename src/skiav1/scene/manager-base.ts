import { scheduleOnUI } from 'react-native-worklets';
import { EventEmitter } from '@/lib/emitter';
import { screenToScene } from '../geometry/coordinates';
import { getVertexIndex, hitTestControlPoint } from '../geometry/handles';
import { rotatePoint } from '../geometry/points';
import type {
  ControlPointId,
  EditCategory,
  EditStatus,
  FollowTarget,
  ImageSource,
  MapOrigin,
  RasterSceneMetrics,
  SceneGraphic,
  ScenePoint,
  SceneTransform,
  Size,
  VertexGraphic,
} from '../graphics/types';
import {
  type GraphicsState,
  useEditStatusStore,
  useGraphicsStore,
  useMapStore,
  usePlanningStaticLayerStore,
  usePlanningStore,
  usePointStore,
} from './stores';
import {
  contains,
  getContentMetrics,
  getFitToRasterTransform,
  getFollowTransform,
  getRasterSceneMetrics,
} from './view-geometry';
import { commitView, createFitValues, createViewValues } from './view-values';

/** Screen points: what is nearer to an edge of the free part is half hidden. */
const EDGE = 24;

const isSameView = (one: SceneTransform, other: SceneTransform) =>
  one.translateX === other.translateX &&
  one.translateY === other.translateY &&
  one.scale === other.scale &&
  one.rotation === other.rotation;

export const findGraphic = (graphics: SceneGraphic[], id: string | null) =>
  graphics.find((graphic) => graphic.id === id);

/** What is being drawn, or else what is selected. */
export const findEdited = ({ graphics, drawingGraphicId, selectedId }: GraphicsState) =>
  findGraphic(graphics, drawingGraphicId ?? selectedId);

/**
 * What the zone, point and plan parts of the manager build on: the view, and what is not saved yet.
 */
export class ManagerBase extends EventEmitter {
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

  /** Screen points. */
  containerSize: Size = { width: 0, height: 0 };
  /** Of these, what the screen covers at the lower edge: the map is fitted above it. */
  private coveredBelow = 0;
  /** Pixels. */
  rasterImageSize: Size | null = null;
  /** Where the map image lies or, when it can't be loaded, the content of the scene. */
  rasterMetrics: RasterSceneMetrics | null = null;
  initialSceneTransform: SceneTransform | null = null;
  pendingInitialFit = false;

  private imageNumber = 0;
  private isRasterMissing = false;
  private isImageChosen = false;
  private waitForDrag: ((action: () => void) => void) | null = null;

  get imageSource() {
    return useMapStore.getState().imageSource;
  }
  get mapOrigin() {
    return useMapStore.getState().mapOrigin;
  }
  get mode() {
    return useMapStore.getState().mode;
  }
  get editStatus(): EditStatus {
    const { shapeEdited, pointEdited, planningEdited, wallEdited } = useEditStatusStore.getState();
    return { shapeEdited, pointEdited, planningEdited, wallEdited };
  }

  // Drags

  /** For buttons: acts once no finger drags anything, and the scene has what the last one changed. */
  afterDrag(action: () => void) {
    if (this.waitForDrag) this.waitForDrag(action);
    else action();
  }

  /** For the view in front, which knows its fingers; returns its undo. */
  takeDrags(wait: (action: () => void) => void) {
    this.waitForDrag = wait;
    return () => {
      if (this.waitForDrag === wait) this.waitForDrag = null;
    };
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

  /** Null when the size of the view or of the image is not known yet. */
  private findFit(): SceneTransform | null {
    const { containerSize, coveredBelow, rasterMetrics: map } = this;
    const box = { width: containerSize.width, height: containerSize.height - coveredBelow };
    if (!map || Math.min(box.width, box.height, map.width, map.height) <= 0) return null;
    return getFitToRasterTransform(box, map);
  }

  fitRasterToViewport(rememberAsInitial = false): boolean {
    const fit = this.findFit();
    if (fit) this.setSceneTransform(fit, { rememberAsInitial });
    return fit !== null;
  }

  ensureInitialRasterFit() {
    const fit = this.findFit();
    if (!fit) return;
    this.view.fittedScale.set(fit.scale);
    if (this.pendingInitialFit) this.setSceneTransform(fit, { rememberAsInitial: true });
  }

  setContainerSize(size: Size, coveredBelow = 0) {
    this.containerSize = size;
    this.coveredBelow = coveredBelow;
    this.ensureInitialRasterFit();
  }

  /**
   * The map image's size in pixels. `source` names the image that was loaded: one that the scene
   * no longer shows is ignored.
   */
  setRasterImageSize(width: number, height: number, source = this.imageSource) {
    if (source !== this.imageSource) return;
    if (this.isRasterMissing) {
      // It comes after all: a view that shows the content stays until it is reset.
      this.isRasterMissing = false;
      this.pendingInitialFit = !this.initialSceneTransform;
      this.initialSceneTransform = null;
    }
    useMapStore.setState({ isImageFailed: false });
    this.rasterImageSize = { width, height };
    this.rasterMetrics = getRasterSceneMetrics(width, height, this.mapOrigin);
    this.ensureInitialRasterFit();
  }

  /** The map image can't be loaded: the scene is shown without it, fitted to what it holds. */
  setRasterImageFailed(source = this.imageSource) {
    if (source !== this.imageSource || !this.pendingInitialFit) return;
    useMapStore.setState({ isImageFailed: true });
    this.isRasterMissing = true;
    this.fitContent();
    if (this.rasterMetrics) return;
    this.pendingInitialFit = false;
    this.initialFitReady.set(true);
  }

  /**
   * Stands in for the fit to a missing map image; nothing while all content lies where the view has
   * been fitted to. For whatever brings content: it may come after the image has failed.
   */
  protected fitContent() {
    if (!this.isRasterMissing) return;
    const content = getContentMetrics(
      [useGraphicsStore, usePlanningStore, usePlanningStaticLayerStore].flatMap((store) =>
        store.getState().graphics.filter(({ visible }) => visible !== false),
      ),
      usePointStore.getState().points.filter(({ visible }) => visible),
    );
    if (!content || (this.rasterMetrics && contains(this.rasterMetrics, content))) return;
    this.rasterMetrics = content;
    this.pendingInitialFit = true;
    this.ensureInitialRasterFit();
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
    useMapStore.setState({
      mapOrigin: origin,
      imageSource: imageSource && { ...imageSource },
      isImageFailed: false,
    });
    this.forgetRaster();
    this.isImageChosen = true;
    this.pendingInitialFit = imageSource !== null;
    this.imageNumber += 1;
    this.fit.imageNumber.set(this.imageNumber);
    this.initialFitReady.set(imageSource === null);
  }

  /**
   * The map has no image, or nobody could say where it is (`isFailure`): the view shows what the scene
   * holds, as when an image can't be loaded.
   */
  setSceneImageMissing(isFailure = false) {
    this.setSceneImageSource(null);
    useMapStore.setState({ isImageFailed: isFailure });
    this.isRasterMissing = true;
    this.fitContent();
  }

  /** Whether the scene shows what the screen chose last: a map image in its place, or none. */
  get isImageSettled() {
    return this.isImageChosen && !this.pendingInitialFit;
  }

  protected forgetRaster() {
    this.isRasterMissing = false;
    this.isImageChosen = false;
    this.rasterMetrics = null;
    this.rasterImageSize = null;
    this.initialSceneTransform = null;
  }

  resetSceneView() {
    if (this.initialSceneTransform) this.setSceneTransform(this.initialSceneTransform);
    else this.fitRasterToViewport();
  }

  /**
   * Something covers so many px at the foot of the view: the target comes into the middle of the rest.
   * Gives what puts the view back, unless it has been moved since.
   */
  followTarget(target: FollowTarget, covered = 0) {
    const { width, height } = this.containerSize;
    if (width <= 0 || height <= 0) return;
    const free = { width, height: Math.max(0, height - covered) };
    const before = this.getSceneTransform();
    const view = getFollowTransform(free, target, before);
    this.setSceneTransform(view);
    return () => {
      if (isSameView(this.getSceneTransform(), view)) this.setSceneTransform(before);
    };
  }

  /** Whether a scene point shows, well between so many covered px at the head and the foot of the view. */
  isInSight(point: ScenePoint, head: number, foot: number) {
    const { width, height } = this.containerSize;
    const { translateX, translateY, scale, rotation } = this.getSceneTransform();
    const turned = rotatePoint(point, { x: 0, y: 0 }, rotation);
    const x = turned.x * scale + translateX;
    const y = turned.y * scale + translateY;
    const isBetween = (at: number, from: number, to: number) => at > from + EDGE && at < to - EDGE;
    return isBetween(x, 0, width) && isBetween(y, head, height - foot);
  }

  _screenToScene(screenX: number, screenY: number) {
    const { translateX, translateY, scale, rotation } = this.getSceneTransform();
    return screenToScene(screenX, screenY, scale, rotation, translateX, translateY);
  }

  /** The scene point under the centre of the view, where the cross stands. */
  get centre(): ScenePoint {
    const { width, height } = this.containerSize;
    const { sceneX, sceneY } = this._screenToScene(width / 2, height / 2);
    return { x: sceneX, y: sceneY };
  }

  /** −1 when neither the handle nor the centre of the view names a vertex. */
  protected findVertex(graphic: VertexGraphic, handle: ControlPointId | null): number {
    return getVertexIndex(
      handle?.startsWith('point_')
        ? handle
        : hitTestControlPoint(graphic, this.centre, this.scale.get()),
    );
  }

  // What the screen has not saved

  markEditedCategory(category: EditCategory) {
    useEditStatusStore.getState().markEdited(category);
  }
  clearEditStatus(category: EditCategory) {
    useEditStatusStore.getState().clearEdited(category);
  }
}
