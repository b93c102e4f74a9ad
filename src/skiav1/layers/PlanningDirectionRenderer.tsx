import type { SharedValue } from 'react-native-reanimated';
import type { SceneGraphic } from '../graphics/types';

interface Props {
  graphic: SceneGraphic;
  /** The view's. */
  scale: SharedValue<number>;
}

/** The heading markers of a patrol route. */
export function PlanningDirectionRenderer(_props: Props) {
  return null;
}
