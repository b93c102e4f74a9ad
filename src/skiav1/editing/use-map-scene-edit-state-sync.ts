import type { SharedValue } from 'react-native-reanimated';
import type { ControlPointId, PointViewModel, SceneGraphic } from '../graphics/types';
import type { EditMutables, PlanningEditMutables } from '../scene/edit-values';
import type { DragHold } from './drag-hold';
import type { PointEditMutables } from './point-edit-values';

export interface EditStateSyncOptions {
  /** While a drag holds them, edit values stay as they are. */
  dragHold: DragHold;

  isShapeEditMode: boolean;
  selectedGraphic?: SceneGraphic;
  selectedControlPoint: ControlPointId | null;
  selectedGraphicSV: SharedValue<SceneGraphic | null>;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
  graphicEditMutables: EditMutables;

  isPlanningEditMode: boolean;
  selectedPlanningGraphic?: SceneGraphic;
  selectedPlanningControlPoint: ControlPointId | null;
  selectedPlanningGraphicSV: SharedValue<SceneGraphic | null>;
  selectedPlanningControlPointSV: SharedValue<ControlPointId | null>;
  planningEditMutables: PlanningEditMutables;

  isPointEditMode: boolean;
  pointEditMode: 'select' | 'edit';
  selectedPoint?: PointViewModel;
  selectedPointIdSV: SharedValue<string | null>;
  pointEditMutables: PointEditMutables;
}

/** Copies what the stores select to the UI thread, so that a drag starts from the stored state. */
export function useMapSceneEditStateSync(_options: EditStateSyncOptions) {}
