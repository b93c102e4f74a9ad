import type { SharedValue } from 'react-native-reanimated';
import type { PlanningEditMutables } from '../scene/edit-values';
import type { EditHandleImages } from './use-edit-handle-images';

interface Props {
  /** The view's. */
  scale: SharedValue<number>;
  mutables: PlanningEditMutables;
  editHandleImages: EditHandleImages;
}

/** The frame and the handles of the virtual wall under edit. */
export function PlanningWallHandlesRenderer(_props: Props) {
  return null;
}
