import { Gesture } from 'react-native-gesture-handler';
import type { SharedValue } from 'react-native-reanimated';
import type { ScenePoint } from '../graphics/types';
import { getSingleTouch, noteTouch, type TouchStart } from '../scene/touch-start';

interface GripPanOptions<Grip> {
  enabled: boolean;
  isEditMode: boolean;
  touch: TouchStart;
  /** Something is on its way with a finger. */
  isDragged: SharedValue<boolean>;
  /** What a finger went down on: the pan of the handles goes by it, too, whichever starts first. */
  grip: SharedValue<Grip | null>;
  findGrip(start: ScenePoint): Grip | null;
}

/** The pan that moves what the finger went down on, or else the map. */
export const createGripPan = <Grip>({
  enabled,
  isEditMode,
  touch,
  isDragged,
  grip,
  findGrip,
}: GripPanOptions<Grip>) =>
  Gesture.Pan()
    .enabled(enabled)
    .averageTouches(true)
    .onTouchesDown((event) => {
      noteTouch(touch, event);
      if (isDragged.get()) return;
      const start = getSingleTouch(touch);
      grip.set(start && isEditMode ? findGrip(start) : null);
    });
