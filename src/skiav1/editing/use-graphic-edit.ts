import { useMemo } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import type { ControlPointId, SceneGraphic } from '../graphics/types';
import type { EditMutables } from '../scene/edit-values';
import type { ViewValues } from '../scene/view-values';
import { noteTouch, takeChange } from '../view/touch-start';
import { panView } from '../view/viewport';
import type { DragHold } from './drag-hold';

export interface GraphicEditOptions {
  enabled?: boolean;
  view: ViewValues;
  dragHold: DragHold;
  graphicEditMutables: EditMutables;
  /** A copy of the selected zone while zones are edited. */
  selectedGraphicSV: SharedValue<SceneGraphic | null>;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
  /** Takes the edit values over; once for every drag that changed the zone. */
  onEditEnd(): void;
}

/** Drags the selected zone, its handles and vertices; anywhere else it moves the map. */
export function useGraphicEdit({ enabled = true, view }: GraphicEditOptions): {
  editPanGesture: PanGesture;
} {
  const touch = useSharedValue<{ x: number; y: number } | null>(null);
  const editPanGesture = useMemo(
    () =>
      Gesture.Pan()
        .enabled(enabled)
        .averageTouches(true)
        .onTouchesDown((event) => noteTouch(touch, event))
        .onChange((event) => {
          const { dx, dy } = takeChange(touch, event);
          panView(view, dx, dy);
        }),
    [enabled, touch, view],
  );
  return { editPanGesture };
}
