import { create, type StoreApi } from 'zustand';
import { DEFAULT_GRID_SPACING, DEFAULT_MAP_ORIGIN } from '../constants';
import type { PlanningDto } from '../converters/types';
import type {
  AreaPathGroup,
  ControlPointId,
  EditCategory,
  EditStatus,
  GraphicData,
  GraphicPatch,
  ImageFilter,
  ImageSource,
  MapOrigin,
  PointSupportedFeatures,
  PointViewModel,
  RasterOverlayItem,
  SceneGraphic,
  SceneMode,
} from '../graphics/types';

/*
 * What the map scene holds. Lists and records are replaced, never changed in place: subscribers
 * see a change by identity.
 */

/** The list itself when nothing matches, so that no subscriber is woken. */
const mapWhere = <T>(list: T[], matches: (item: T) => boolean, change: (item: T) => T) =>
  list.some(matches) ? list.map((item) => (matches(item) ? change(item) : item)) : list;

interface MapState {
  /** The scene manager's `setMode` also resets what the mode leaves behind. */
  mode: SceneMode;
  gridVisible: boolean;
  /** Scene units; 0 hides the lines. */
  gridSpacing: number;
  /** The cross at the centre of the view. */
  anchorVisible: boolean;
  filterMode: ImageFilter;
  imageSource: ImageSource | null;
  /** The map has an image, and it couldn't be loaded. */
  isImageFailed: boolean;
  mapOrigin: MapOrigin;
  sceneMapId: string;
  sceneMapName: string;
  setMode(mode: SceneMode): void;
  setGridVisible(visible: boolean): void;
  setGridSpacing(spacing: number): void;
  setAnchorVisible(visible: boolean): void;
  setFilterMode(filter: ImageFilter): void;
  setSceneImageSource(source: ImageSource | null): void;
  setSceneMapOrigin(origin: MapOrigin): void;
  setSceneMapId(id: string): void;
  setSceneMapName(name: string): void;
}

export const useMapStore = create<MapState>()((set) => ({
  mode: 'navigate',
  gridVisible: false,
  gridSpacing: DEFAULT_GRID_SPACING,
  anchorVisible: false,
  filterMode: 'nearest',
  imageSource: null,
  isImageFailed: false,
  mapOrigin: DEFAULT_MAP_ORIGIN,
  sceneMapId: '',
  sceneMapName: '',
  setMode: (mode) => set({ mode }),
  setGridVisible: (gridVisible) => set({ gridVisible }),
  setGridSpacing: (gridSpacing) => set({ gridSpacing }),
  setAnchorVisible: (anchorVisible) => set({ anchorVisible }),
  setFilterMode: (filterMode) => set({ filterMode }),
  setSceneImageSource: (imageSource) => set({ imageSource }),
  setSceneMapOrigin: (mapOrigin) => set({ mapOrigin }),
  setSceneMapId: (sceneMapId) => set({ sceneMapId }),
  setSceneMapName: (sceneMapName) => set({ sceneMapName }),
}));

/** A list of graphics with a selection: zones have one, plans and walls another. */
export interface GraphicsState {
  graphics: SceneGraphic[];
  selectedId: string | null;
  /** The line or polygon that is being drawn point by point. */
  drawingGraphicId: string | null;
  selectedControlPoint: ControlPointId | null;
  setGraphics(graphics: SceneGraphic[]): void;
  /** The patch's fields replace those of the graphic whole; an unknown id changes nothing. */
  updateGraphic(id: string, patch: GraphicPatch): void;
  /** Changes single fields of `data` and keeps the others. */
  updateGraphicData(id: string, fields: GraphicData): void;
  addGraphic(graphic: SceneGraphic): void;
  deleteGraphic(id: string): void;
  setSelectedId(id: string | null): void;
  setSelectedControlPoint(id: ControlPointId | null): void;
  setDrawingGraphicId(id: string | null): void;
  /** Forgets selection and drawing; the graphics stay. */
  resetEditState(): void;
}

const noEdit = { selectedId: null, drawingGraphicId: null, selectedControlPoint: null };

const graphicsState = (set: StoreApi<GraphicsState>['setState']): GraphicsState => {
  const change = (id: string, next: (graphic: SceneGraphic) => SceneGraphic) =>
    set((state) => ({ graphics: mapWhere(state.graphics, (graphic) => graphic.id === id, next) }));
  return {
    graphics: [],
    ...noEdit,
    setGraphics: (graphics) => set({ graphics }),
    updateGraphic: (id, patch) =>
      change(id, (graphic) => ({ ...graphic, ...patch }) as SceneGraphic),
    updateGraphicData: (id, fields) =>
      change(id, (graphic) => ({ ...graphic, data: { ...graphic.data, ...fields } })),
    addGraphic: (graphic) => set((state) => ({ graphics: [...state.graphics, graphic] })),
    deleteGraphic: (id) =>
      set((state) => ({
        graphics: state.graphics.filter((graphic) => graphic.id !== id),
        drawingGraphicId: state.drawingGraphicId === id ? null : state.drawingGraphicId,
        ...(state.selectedId === id && { selectedId: null, selectedControlPoint: null }),
      })),
    setSelectedId: (selectedId) => set({ selectedId }),
    setSelectedControlPoint: (selectedControlPoint) => set({ selectedControlPoint }),
    setDrawingGraphicId: (drawingGraphicId) => set({ drawingGraphicId }),
    resetEditState: () => set(noEdit),
  };
};

/** The zones of the map. */
export const useGraphicsStore = create<GraphicsState>()(graphicsState);

export interface PlanningState extends GraphicsState {
  areaPathGroups: AreaPathGroup[];
  /** The plan that route recording hands to the plan editor. */
  recordPlanDraft: PlanningDto | null;
  /** The plan that route recording extends vertex by vertex. */
  recordPlanGraphicId: string | null;
  setAreaPathGroups(groups: AreaPathGroup[]): void;
  clearAreaPathGroups(): void;
  setRecordPlanDraft(plan: PlanningDto | null): void;
  clearRecordPlanDraft(): void;
  setRecordPlanGraphicId(id: string | null): void;
}

/** The plans and virtual walls that can be edited. */
export const usePlanningStore = create<PlanningState>()((set) => ({
  ...graphicsState(set),
  areaPathGroups: [],
  recordPlanDraft: null,
  recordPlanGraphicId: null,
  setAreaPathGroups: (areaPathGroups) => set({ areaPathGroups }),
  clearAreaPathGroups: () => set({ areaPathGroups: [] }),
  setRecordPlanDraft: (recordPlanDraft) => set({ recordPlanDraft }),
  clearRecordPlanDraft: () => set({ recordPlanDraft: null }),
  setRecordPlanGraphicId: (recordPlanGraphicId) => set({ recordPlanGraphicId }),
}));

interface PlanningStaticLayerState {
  graphics: SceneGraphic[];
  areaPathGroups: AreaPathGroup[];
  selectedPlanId: string | null;
  /** Order numbers at the plans. */
  showOrderLabels: boolean;
  visible: boolean;
  /** Keeps the selection when the new list still holds it. */
  setGraphics(graphics: SceneGraphic[]): void;
  setAreaPathGroups(groups: AreaPathGroup[]): void;
  clearAreaPathGroups(): void;
  setSelectedPlanId(id: string | null): void;
  /** Takes out, then puts in; indices outside the list change nothing. */
  reorderGraphics(from: number, to: number): void;
  setShowOrderLabels(show: boolean): void;
  setVisible(visible: boolean): void;
  /** Empties the layer; what is shown of it stays as chosen. */
  reset(): void;
}

/** Plans shown for choosing, read-only. */
export const usePlanningStaticLayerStore = create<PlanningStaticLayerState>()((set) => ({
  graphics: [],
  areaPathGroups: [],
  selectedPlanId: null,
  showOrderLabels: true,
  visible: true,
  setGraphics: (graphics) =>
    set(({ selectedPlanId }) => ({
      graphics,
      selectedPlanId: graphics.some(({ id }) => id === selectedPlanId) ? selectedPlanId : null,
    })),
  setAreaPathGroups: (areaPathGroups) => set({ areaPathGroups }),
  clearAreaPathGroups: () => set({ areaPathGroups: [] }),
  setSelectedPlanId: (selectedPlanId) => set({ selectedPlanId }),
  reorderGraphics: (from, to) =>
    set((state) => {
      const moved = state.graphics[from];
      if (from === to || !moved || !state.graphics[to]) return state;
      const graphics = [...state.graphics];
      graphics.splice(from, 1);
      graphics.splice(to, 0, moved);
      return { graphics };
    }),
  setShowOrderLabels: (showOrderLabels) => set({ showOrderLabels }),
  setVisible: (visible) => set({ visible }),
  reset: () => set({ graphics: [], areaPathGroups: [], selectedPlanId: null }),
}));

export interface PointState {
  points: PointViewModel[];
  selectedPointId: string | null;
  /** "edit" counts as point editing, like the mode "editPoint". */
  editMode: 'select' | 'edit';
  supportedFeatures: PointSupportedFeatures;
  setPoints(points: PointViewModel[]): void;
  setSupportedFeatures(features: PointSupportedFeatures): void;
  updatePoint(pointId: string, patch: Partial<PointViewModel>): void;
  addPoint(point: PointViewModel): void;
  deletePoint(pointId: string): void;
  setSelectedPointId(pointId: string | null): void;
  setEditMode(mode: 'select' | 'edit'): void;
  resetEditState(): void;
}

export const usePointStore = create<PointState>()((set) => ({
  points: [],
  selectedPointId: null,
  editMode: 'select',
  supportedFeatures: { chargePileDetectSupport: false },
  setPoints: (points) => set({ points }),
  setSupportedFeatures: (supportedFeatures) => set({ supportedFeatures }),
  updatePoint: (pointId, patch) =>
    set((state) => ({
      points: mapWhere(
        state.points,
        (point) => point.pointId === pointId,
        (point) => ({ ...point, ...patch }),
      ),
    })),
  addPoint: (point) => set((state) => ({ points: [...state.points, point] })),
  deletePoint: (pointId) =>
    set((state) => ({
      points: state.points.filter((point) => point.pointId !== pointId),
      selectedPointId: state.selectedPointId === pointId ? null : state.selectedPointId,
    })),
  setSelectedPointId: (selectedPointId) => set({ selectedPointId }),
  setEditMode: (editMode) => set({ editMode }),
  resetEditState: () => set({ selectedPointId: null, editMode: 'select' }),
}));

interface EditStatusState extends EditStatus {
  markEdited(category: EditCategory): void;
  clearEdited(category: EditCategory): void;
  resetAllEdited(): void;
}

const nothingEdited: EditStatus = {
  shapeEdited: false,
  pointEdited: false,
  planningEdited: false,
  wallEdited: false,
};

export const useEditStatusStore = create<EditStatusState>()((set) => ({
  ...nothingEdited,
  markEdited: (category) => set({ [`${category}Edited`]: true }),
  clearEdited: (category) => set({ [`${category}Edited`]: false }),
  resetAllEdited: () => set(nothingEdited),
}));

interface CleanAreaOverlayState {
  /** Only visible ones, the lowest `zIndex` first. */
  items: RasterOverlayItem[];
  setItems(items: RasterOverlayItem[]): void;
  /** Puts the item in, in place of one with the same id. */
  upsertItem(item: RasterOverlayItem): void;
  removeItem(id: string): void;
  clear(): void;
}

const drawn = (items: RasterOverlayItem[]) =>
  items.filter((item) => item.visible !== false).sort((a, b) => (a.zIndex ?? 0) - (b.zIndex ?? 0));

/** The images of cleaned areas, over the map. */
export const useCleanAreaOverlayStore = create<CleanAreaOverlayState>()((set) => ({
  items: [],
  setItems: (items) => set({ items: drawn(items) }),
  upsertItem: (item) =>
    set((state) => ({ items: drawn([...state.items.filter(({ id }) => id !== item.id), item]) })),
  removeItem: (id) => set((state) => ({ items: state.items.filter((item) => item.id !== id) })),
  clear: () => set({ items: [] }),
}));
