import { useMemo } from 'react';
import { Gesture, type GestureType } from 'react-native-gesture-handler';
import { scheduleOnRN } from 'react-native-worklets';
import type { SceneLayer } from '../scene/modes';
import { getSingleTouch, type TouchStart } from '../scene/touch-start';
import type { ViewValues } from '../scene/view-values';
import { getScenePoint } from '../scene/viewport';

/** Screen points: a finger that moves further doesn't tap. */
const MAX_TAP_DISTANCE = 5;

type TapHandler = (sceneX: number, sceneY: number) => void;

interface Options {
  /** What takes the taps. */
  activeLayer: SceneLayer | null;
  isSelectionTapEnabled: boolean;
  view: ViewValues;
  touch: TouchStart;
  /** The drags of all layers and the moves of the map, always as many. */
  gestures: GestureType[];
  onShapeTap: TapHandler;
  onPointTap: TapHandler;
  onPlanningTap: TapHandler;
}

/** One gesture for the canvas: the drags of the active layer, the moves of the map, and the tap. */
export function useMapSceneGestures({
  activeLayer,
  isSelectionTapEnabled,
  view,
  touch,
  gestures,
  onShapeTap,
  onPointTap,
  onPlanningTap,
}: Options) {
  const tapGesture = useMemo(() => {
    const handlers = { shape: onShapeTap, point: onPointTap, planning: onPlanningTap };
    const onTap = activeLayer && handlers[activeLayer];
    return Gesture.Tap()
      .enabled(isSelectionTapEnabled)
      .maxDistance(MAX_TAP_DISTANCE)
      .onEnd(({ x, y }, isRecognised) => {
        // A finger that comes to others is a touch of its own here: only the pans know of them all.
        if (!onTap || !isRecognised || !getSingleTouch(touch)) return;
        const point = getScenePoint(view, x, y);
        scheduleOnRN(onTap, point.x, point.y);
      });
  }, [activeLayer, isSelectionTapEnabled, view, touch, onShapeTap, onPointTap, onPlanningTap]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the list itself is new at each render
  return useMemo(() => {
    // Always the same set, of which each layer enables its own: the library mixes up gestures that
    // move from one composition to another. Only one of the pans that are enabled moves the map.
    const composed = Gesture.Simultaneous(...gestures, tapGesture);
    // It also adds up the relations of those that stay.
    for (const gesture of composed.toGestureArray()) {
      gesture.config = { ...gesture.config, simultaneousWith: [], requireToFail: [] };
    }
    return composed;
  }, [...gestures, tapGesture]);
}
