/*
 * Builds two render functions that take the map's scale: one for what rests on the map, one for
 * what moves. The selected item of a layer is drawn in exactly one of them. While its layer is
 * under edit it is drawn by `live` from the edit mutables, and otherwise by `still` without them.
 * A change of `editedLayer` makes both functions anew, so the item leaves one part as it enters
 * the other.
 */
import { useCallback } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { CleanAreaOverlayLayer } from '../layers/CleanAreaOverlayLayer';
import { SelectedPlanning, UnselectedPlannings } from '../layers/PlanningLayer';
import { PlanningsStaticLayer } from '../layers/PlanningsStaticLayer';
import { SelectedPoint, UnselectedPoints } from '../layers/PointLayer';
import { SelectedShape, UnselectedShapes } from '../layers/ShapesLayer';
import { LiveOverlayLayer } from '../overlay/LiveOverlayLayer';
import { RunningPlanLayer } from '../overlay/LivePlanningLayers';
import type { LiveOverlayScope } from '../scene/live-overlay-store';
import type { SceneManager } from '../scene/manager';
import type { SceneLayer } from '../scene/modes';
import { BaseMap, OverlayMap, type OverlayRaster } from './BaseMap';
import type { SceneEditState } from './edit-state';

interface Options {
  manager: SceneManager;
  editState: SceneEditState;
  /** The layer whose selected item is under edit. */
  editedLayer: SceneLayer | null;
  /**
   * Drawn only once it has an `imageSource`. It is a dependency of `still`, so a new object at
   * each render would also make that function new each time.
   */
  overlayRaster?: OverlayRaster | null;
  /**
   * With `null`, neither the running plan nor the live overlay is drawn.
   */
  liveOverlayScope: LiveOverlayScope | null;
}

/**
 * The layers of the scene in two parts: what rests on the map, and above it what moves by itself or
 * under a finger.
 */
export function useSceneDrawing({
  manager,
  editState,
  editedLayer,
  overlayRaster,
  liveOverlayScope,
}: Options) {
  const { selectedControlPointSV, selectedPlanningControlPointSV, pointEditMutables } = editState;

  // The order of the elements is the order of painting, so points cover plannings and plannings
  // cover shapes. With `editedLayer` at `null`, all three selected items are drawn here.
  const still = useCallback(
    (scale: SharedValue<number>) => (
      <>
        <BaseMap manager={manager} scale={scale} />
        {overlayRaster?.imageSource && <OverlayMap {...overlayRaster} scale={scale} />}
        <CleanAreaOverlayLayer scale={scale} />
        <UnselectedShapes />
        {editedLayer !== 'shape' && (
          <SelectedShape selectedControlPointSV={selectedControlPointSV} scale={scale} />
        )}
        <PlanningsStaticLayer scale={scale} />
        <UnselectedPlannings scale={scale} />
        {editedLayer !== 'planning' && (
          <SelectedPlanning selectedControlPointSV={selectedPlanningControlPointSV} scale={scale} />
        )}
        <UnselectedPoints scale={scale} />
        {editedLayer !== 'point' && <SelectedPoint scale={scale} />}
        {liveOverlayScope && <RunningPlanLayer ground="map" scope={liveOverlayScope} />}
      </>
    ),
    [
      manager,
      editedLayer,
      overlayRaster,
      selectedControlPointSV,
      selectedPlanningControlPointSV,
      liveOverlayScope,
    ],
  );

  // At most one selected item is drawn here, as `editedLayer` names a single layer. It gets the
  // edit mutables, so a drag can show without a new render. The live overlay comes last and lies
  // above it.
  const live = useCallback(
    (scale: SharedValue<number>) => (
      <>
        {editedLayer === 'shape' && (
          <SelectedShape
            editMutables={manager.graphicEditMutables}
            selectedControlPointSV={selectedControlPointSV}
            scale={scale}
          />
        )}
        {editedLayer === 'planning' && (
          <SelectedPlanning
            editMutables={manager.planningEditMutables}
            selectedControlPointSV={selectedPlanningControlPointSV}
            scale={scale}
          />
        )}
        {editedLayer === 'point' && (
          <SelectedPoint editMutables={pointEditMutables} scale={scale} />
        )}
        {liveOverlayScope && <LiveOverlayLayer scale={scale} scope={liveOverlayScope} />}
      </>
    ),
    [
      manager,
      editedLayer,
      selectedControlPointSV,
      selectedPlanningControlPointSV,
      pointEditMutables,
      liveOverlayScope,
    ],
  );
  return { still, live };
}
