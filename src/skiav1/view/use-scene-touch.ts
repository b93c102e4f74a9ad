/*
 * Joins the stores, the edit values and the gestures of the map. The selected items are read from
 * the stores, `useMapSceneEditStateSync` passes them on to the shared values, and the gesture
 * hooks work on those. When an edit ends, the commits take the result, while taps go to the
 * handlers of the active layer. All gesture hooks run at each render and are switched by flags, so
 * the list for `useMapSceneGestures` keeps its length and order.
 */
import { useState } from 'react';
import { useDragEnd } from '../editing/use-drag-end';
import { useGraphicEdit } from '../editing/use-graphic-edit';
import { useMapSceneEditStateSync } from '../editing/use-map-scene-edit-state-sync';
import { usePlanningEdit } from '../editing/use-planning-edit';
import { usePlanningGraphicEdit } from '../editing/use-planning-graphic-edit';
import { usePointEdit } from '../editing/use-point-edit';
import type { SceneGraphic } from '../graphics/types';
import type { SceneManager } from '../scene/manager';
import { getSceneLayer } from '../scene/modes';
import {
  type GraphicsState,
  useGraphicsStore,
  useMapStore,
  usePlanningStore,
  usePointStore,
} from '../scene/stores';
import { createCommits } from './commits';
import type { SceneEditState } from './edit-state';
import { getEditedLayer } from './edited-layer';
import { createTapHandlers, type DeleteRequests } from './taps';
import { useMapSceneGestures } from './use-map-scene-gestures';
import { useSceneTransform } from './use-scene-transform';

/**
 * Serves both the graphics store and the planning store. It returns the stored object itself, so a
 * component renders again only when that object is replaced, or gives `undefined` if nothing is
 * selected.
 */
const getSelected = ({ graphics, selectedId }: GraphicsState): SceneGraphic | undefined =>
  graphics.find(({ id }) => id === selectedId);

/** Everything that fingers do on the map, as one gesture. */
export function useSceneTouch(
  manager: SceneManager,
  editState: SceneEditState,
  getRequests: () => DeleteRequests,
  isInFront: boolean,
) {
  const mode = useMapStore((state) => state.mode);
  const selectedGraphic = useGraphicsStore(getSelected);
  const selectedControlPoint = useGraphicsStore((state) => state.selectedControlPoint);
  const selectedPlanningGraphic = usePlanningStore(getSelected);
  const selectedPlanningControlPoint = usePlanningStore((state) => state.selectedControlPoint);
  const points = usePointStore((state) => state.points);
  const selectedPoint = usePointStore((state) =>
    state.points.find(({ pointId }) => pointId === state.selectedPointId),
  );
  const pointEditMode = usePointStore((state) => state.editMode);
  const supportedFeatures = usePointStore((state) => state.supportedFeatures);

  // The active layer follows from the mode alone and says who gets the fingers. The edited layer
  // also depends on the point store's edit mode and says whose selected item may be changed.
  const activeLayer = getSceneLayer(mode);
  const editedLayer = getEditedLayer(mode, pointEditMode);
  // Made once, at the first render, so the callbacks stay the same and the gestures built on them
  // are not rebuilt. A different `manager` or `editState` passed later would not reach them.
  const [commits] = useState(() => createCommits(manager, editState));
  // Also made once, which is why the requests come through a getter. The first `getRequests` is
  // kept, so it has to return the current requests itself.
  const [taps] = useState(() => createTapHandlers(manager, editState, getRequests));
  const { view, graphicEditMutables, planningEditMutables } = manager;
  const {
    touch,
    dragHold,
    pointEditMutables,
    selectedGraphicSV,
    selectedControlPointSV,
    selectedPlanningGraphicSV,
    selectedPlanningControlPointSV,
    selectedPointIdSV,
  } = editState;

  useDragEnd(manager, dragHold, isInFront);
  // Gets the edit flag of each layer along with its selected item, so the shared values that the
  // gestures below read can follow the stores.
  useMapSceneEditStateSync({
    isInFront,
    dragHold,
    isShapeEditMode: editedLayer === 'shape',
    selectedGraphic,
    selectedControlPoint,
    selectedGraphicSV,
    selectedControlPointSV,
    graphicEditMutables,
    isPlanningEditMode: editedLayer === 'planning',
    selectedPlanningGraphic,
    selectedPlanningControlPoint,
    selectedPlanningGraphicSV,
    selectedPlanningControlPointSV,
    planningEditMutables,
    isPointEditMode: editedLayer === 'point',
    selectedPoint,
    selectedPointIdSV,
    pointEditMutables,
  });

  const viewGestures = useSceneTransform({
    view,
    touch,
    // The editors of a layer move the map themselves.
    enablePan: activeLayer === null,
  });
  const shapeGestures = useGraphicEdit({
    enabled: activeLayer === 'shape',
    view,
    touch,
    dragHold,
    graphicEditMutables,
    selectedGraphicSV,
    selectedControlPointSV,
    onEditEnd: commits.commitShape,
  });
  // For outlines only. A `rect` is a wall, whose edits end in `onEditWallEnd` of the hook below.
  const outlineGestures = usePlanningGraphicEdit({
    enabled:
      editedLayer === 'planning' &&
      selectedPlanningGraphic !== undefined &&
      selectedPlanningGraphic.type !== 'rect',
    view,
    touch,
    dragHold,
    planningEditMutables,
    selectedPlanningGraphicSV,
    selectedPlanningControlPointSV,
    onEditEnd: commits.commitPlanning,
  });
  // Enabled for the whole layer, also when nothing is edited. `isEditMode` tells it whether the
  // selected item may change.
  const planningGestures = usePlanningEdit({
    enabled: activeLayer === 'planning',
    isEditMode: editedLayer === 'planning',
    view,
    touch,
    dragHold,
    planningEditMutables,
    selectedPlanningGraphicSV,
    selectedControlPointSV: selectedPlanningControlPointSV,
    onRotateVertexEnd: commits.commitVertexHeading,
    onEditWallEnd: commits.commitPlanning,
  });
  // The switch flag is read from the manager while rendering, so a changed config takes effect
  // here at the next render. The tap handlers read it at each tap.
  const pointGestures = usePointEdit({
    enabled: activeLayer === 'point',
    isEditMode: editedLayer === 'point',
    allowSwitchSelection: manager.interactionConfig.allowSwitchPointSelectionInEdit,
    view,
    touch,
    dragHold,
    pointEditMutables,
    pointViewModels: points,
    selectedPointIdSV,
    pointSupportedFeatures: supportedFeatures,
    onSelectPoint: commits.selectPoint,
    onEditPointEnd: commits.commitPoint,
  });

  // Taps stay off when no layer is active or edited, for instance in a mode that only moves the
  // map.
  return useMapSceneGestures({
    activeLayer,
    isSelectionTapEnabled: activeLayer !== null || editedLayer !== null,
    view,
    touch,
    gestures: [
      ...viewGestures,
      ...shapeGestures,
      ...planningGestures,
      ...outlineGestures,
      ...pointGestures,
    ],
    ...taps,
  });
}
