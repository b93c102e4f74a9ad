/*
 * Steers the map scene by reading and writing shared stores, so the getters here give the current
 * store value and this class keeps no copy of it. What it does hold itself are the interaction
 * rules, a plain field outside the stores. A mode change runs through `setMode`, which clears what
 * the left layer had selected, writes the mode and emits the layer events. At the end of a scene
 * `disposeScene` empties the stores one after another and then resets the runtime state.
 */
import { DEFAULT_GRID_SPACING, DEFAULT_MAP_ORIGIN } from '../constants';
import type {
  ImageFilter,
  JobRasterImage,
  RasterOverlayItem,
  SceneInteractionConfig,
  SceneMode,
} from '../graphics/types';
import { createJobRasterOverlayItem } from './job-overlay';
import { useLiveOverlayStore } from './live-overlay-store';
import { PlanManager } from './manager-plans';
import { getSceneLayer, isStaticPlanningMode } from './modes';
import {
  DEFAULT_SCENE_INTERACTION_CONFIG,
  getNextGridSpacing,
  resolveSceneInteractionConfig,
} from './settings';
import {
  useCleanAreaOverlayStore,
  useEditStatusStore,
  useGraphicsStore,
  useMapStore,
  usePlanningStaticLayerStore,
  usePlanningStore,
  usePointStore,
} from './stores';
import { START_VIEW } from './view-values';

/** Where the layers keep what is selected and drawn. */
const layerStores = { shape: useGraphicsStore, point: usePointStore, planning: usePlanningStore };

/**
 * Through this one object every screen drives the map scene; the content itself stands in the
 * stores. Set the scene up under a claim (`claimScene`).
 *
 * Events: "layer:activate" and "layer:deactivate", each with the `SceneLayer`.
 */
export class SceneManager extends PlanManager {
  /**
   * Replaced as a whole on each change and complete at all times: missing or undefined settings
   * are filled from the defaults or from the rules in force.
   */
  sceneInteractionConfig: SceneInteractionConfig;

  constructor(options: { interactionConfig?: Partial<SceneInteractionConfig> } = {}) {
    super();
    this.sceneInteractionConfig = resolveSceneInteractionConfig(options.interactionConfig);
  }

  /**
   * Read at the moment of the call, without a subscription: a component that must follow the value
   * has to use the store hook.
   */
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
  get cleanAreaOverlayItems() {
    return useCleanAreaOverlayStore.getState().items;
  }
  get robotVisible() {
    return useLiveOverlayStore.getState().visible;
  }
  /**
   * A copy, so that changing the result does not alter the rules; `setInteractionConfig` does
   * that.
   */
  get interactionConfig() {
    return { ...this.sceneInteractionConfig };
  }

  // Modes

  /** Leaving a layer forgets what was selected and drawn in it. */
  setMode(next: SceneMode) {
    const previous = this.mode;
    // Choosing the current mode again keeps the selection and emits nothing.
    if (next === previous) return;

    const staticLayer = usePlanningStaticLayerStore.getState();
    // The plans for choosing keep their selection in a store of their own, which the layer reset
    // below does not reach.
    if (isStaticPlanningMode(previous) || next === 'editPlanning') {
      staticLayer.setSelectedPlanId(null);
    }
    // The static mode belongs to the layer "planning" too. From "editPlanning" to
    // "selectStaticPlanning" `left` equals `entered`, the block below is skipped, and without this
    // line the edited plan would stay selected.
    if (isStaticPlanningMode(next)) usePlanningStore.getState().resetEditState();

    const [left, entered] = [getSceneLayer(previous), getSceneLayer(next)];
    // From "select" to "editVertex" both are "shape", so the selection survives. From "editPoint"
    // to "navigate" `left` is "point" and `entered` null: the points are reset, and no layer is
    // activated.
    if (left && left !== entered) {
      layerStores[left].getState().resetEditState();
      this.emit('layer:deactivate', left);
    }
    // Written between the two events: the store still holds the old mode at "layer:deactivate" and
    // has the new one at "layer:activate".
    useMapStore.getState().setMode(next);
    if (entered && left !== entered) this.emit('layer:activate', entered);
  }

  // By the layer's name; screens take `setMode`.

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
    // Merges into the rules in force, not into the defaults: giving one flag leaves the other five
    // as they are.
    this.sceneInteractionConfig = resolveSceneInteractionConfig(
      partial,
      this.sceneInteractionConfig,
    );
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
  /**
   * Goes back to the defaults, not to what the constructor was given. The copy keeps the shared
   * constant apart from this field.
   */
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
  /**
   * After the last step, 0 at index 3, (3 + 1) % 4 leads back to index 0, the finest grid.
   */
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
  /**
   * One write for both, so no subscriber sees the new id with the old name. Leaving out the name
   * clears the previous one.
   */
  setSceneMapInfo(mapId: string, mapName = '') {
    useMapStore.setState({ sceneMapId: mapId, sceneMapName: mapName });
  }

  // Images of cleaned areas

  setCleanAreaOverlayItems(items: RasterOverlayItem[]) {
    useCleanAreaOverlayStore.getState().setItems(items);
  }
  /**
   * Replaces the whole list. `map` also hands its callback the index, so a second parameter added
   * to `createJobRasterOverlayItem` would receive that.
   */
  setCleanAreaJobImages(images: JobRasterImage[]) {
    this.setCleanAreaOverlayItems(images.map(createJobRasterOverlayItem));
  }
  /**
   * An item with `visible: false` takes the one with its id off the list. Otherwise it goes behind
   * those of equal `zIndex`, even if it stood before them.
   */
  upsertCleanAreaOverlayItem(item: RasterOverlayItem) {
    useCleanAreaOverlayStore.getState().upsertItem(item);
  }
  removeCleanAreaOverlayItem(id: string) {
    useCleanAreaOverlayStore.getState().removeItem(id);
  }
  clearCleanAreaOverlayItems() {
    useCleanAreaOverlayStore.getState().clear();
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
    // `getState` gives a snapshot. Its actions still write to the store, but its lists stay those
    // from before the calls.
    const zones = useGraphicsStore.getState();
    zones.setGraphics([]);
    zones.resetEditState();
    const plans = usePlanningStore.getState();
    plans.setGraphics([]);
    // Neither this nor `resetEditState` touches `recordPlanDraft` or `recordPlanGraphicId`, so a
    // recorded draft outlives the scene.
    plans.clearAreaPathGroups();
    plans.resetEditState();
    usePlanningStaticLayerStore.getState().reset();
    const points = usePointStore.getState();
    points.setPoints([]);
    // Also puts the point store's `editMode` back to "select".
    points.resetEditState();

    // One screen leaves the settings of a map recording here for the next.
    const live = useLiveOverlayStore.getState();
    live.clear();
    // `live` was taken before `clear`, so it still carries the old snapshot. Asking `getState`
    // again here would give whatever `clear` left.
    live.setMapRecordingStatusSnapshot(live.mapRecordingStatusSnapshot);

    useEditStatusStore.getState().resetAllEdited();
    // Written straight to the store, in one update and past `setMode`: no "layer:deactivate" is
    // emitted, which is why the edit states are reset by hand above.
    useMapStore.setState({
      mode: 'navigate',
      gridVisible: true,
      gridSpacing: DEFAULT_GRID_SPACING,
      anchorVisible: false,
      filterMode: 'nearest',
      mapOrigin: DEFAULT_MAP_ORIGIN,
      imageSource: null,
      isImageFailed: false,
      sceneMapId: '',
      sceneMapName: '',
    });
    useCleanAreaOverlayStore.getState().clear();
    this.resetSceneRuntimeState();
  }
}

/**
 * Importers share its rules and listeners. A second instance would write to the same stores but
 * follow rules of its own.
 */
export const sceneManager = new SceneManager();
