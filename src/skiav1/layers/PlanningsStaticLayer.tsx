import { memo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import type { PlanningWallDetailLoader } from '../scene/wall-details';

interface Props {
  /** The view's. */
  scale: SharedValue<number>;
  /** These three stand in for what the store and the installed loader say. */
  visible?: boolean;
  showOrderLabels?: boolean;
  wallDetailLoader?: PlanningWallDetailLoader;
}

/** The plans to look at and to choose from. */
export const PlanningsStaticLayer = memo((_props: Props) => null);
