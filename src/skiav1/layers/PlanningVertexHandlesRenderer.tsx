import type { SharedValue } from 'react-native-reanimated';
import type { PlanningEditMutables } from '../scene/edit-values';
import type { EditHandleImages } from './use-edit-handle-images';

interface Props {
  /** The view's. */
  scale: SharedValue<number>;
  mutables: PlanningEditMutables;
  editHandleImages: EditHandleImages;
}

/** The headings of the route under edit, and the handles of its selected vertex. */
export function PlanningVertexHandlesRenderer(_props: Props) {
  return null;
}
