/*
 * Queues the actions that the manager hands over and runs them in order once no drag is held.
 * During a drag a shared flag is raised instead, and the reaction to the release schedules another
 * attempt.
 */
import { useCallback, useLayoutEffect, useRef } from 'react';
import { useAnimatedReaction, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { SceneManager } from '../scene/manager';
import { type DragHold, isDragHeld } from './drag-hold';

/** While the view is in front, `manager.afterDrag` waits for the fingers on it. */
export function useDragEnd(manager: SceneManager, dragHold: DragHold, isInFront: boolean) {
  const waiting = useRef<(() => void)[]>([]);
  const isAwaited = useSharedValue(false);

  const goOn = useCallback(() => {
    // The next drag may have begun meanwhile.
    if (isDragHeld(dragHold)) return isAwaited.set(true);
    // Emptied before the first action runs, so one that is queued meanwhile is not run twice.
    for (const action of waiting.current.splice(0)) action();
  }, [dragHold, isAwaited]);
  useAnimatedReaction(
    () => isAwaited.get() && !isDragHeld(dragHold),
    (isDue) => {
      if (!isDue) return;
      isAwaited.set(false);
      scheduleOnRN(goOn);
    },
  );

  useLayoutEffect(() => {
    if (!isInFront) return;
    return manager.takeDrags((action) => {
      waiting.current.push(action);
      goOn();
    });
  }, [manager, isInFront, goOn]);
}
