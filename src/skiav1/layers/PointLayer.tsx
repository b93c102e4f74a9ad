import { memo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import type { PointEditMutables } from '../editing/point-edit-values';

/* The business points in two parts: the selected one lies on top. */

export const UnselectedPoints = memo((_props: { scale: SharedValue<number> }) => null);

interface Props {
  /** Given while it is edited. */
  editMutables?: PointEditMutables;
  /** The view's. */
  scale: SharedValue<number>;
}

/** The selected point: as it is stored or, with edit values, as it is being edited. */
export const SelectedPoint = memo((_props: Props) => null);
