import { memo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import type { ControlPointId } from '../graphics/types';
import type { PlanningEditMutables } from '../scene/edit-values';

/* The plans and virtual walls that can be edited, in two parts: the selected one lies on top. */

export const UnselectedPlannings = memo((_props: { scale: SharedValue<number> }) => null);

interface Props {
  /** Given while it is edited. */
  editMutables?: PlanningEditMutables;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
  /** The view's. */
  scale: SharedValue<number>;
}

/** The selected plan or wall: as it is stored or, with edit values, as it is being edited. */
export const SelectedPlanning = memo((_props: Props) => null);
