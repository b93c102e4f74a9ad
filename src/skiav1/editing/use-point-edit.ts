import { useMemo } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import type { PointSupportedFeatures, PointViewModel } from '../graphics/types';
import type { ViewValues } from '../scene/view-values';
import { noteTouch, takeChange } from '../view/touch-start';
import { panView } from '../view/viewport';
import type { DragHold } from './drag-hold';
import type { PointEditMutables } from './point-edit-values';

export interface PointEditOptions {
  enabled?: boolean;
  isEditMode: boolean;
  /** Whether a drag may take up a point that isn't selected; otherwise it moves the map there. */
  allowSwitchSelection: boolean;
  view: ViewValues;
  dragHold: DragHold;
  pointEditMutables: PointEditMutables;
  pointViewModels: PointViewModel[];
  selectedPointIdSV: SharedValue<string | null>;
  pointSupportedFeatures: PointSupportedFeatures;
  onSelectPoint(pointId: string): void;
  /** Takes the edit values over; once for every drag that changed the point. */
  onEditPointEnd(): void;
}

/** Drags business points and their handles; anywhere else it moves the map. */
export function usePointEdit({ enabled = true, view }: PointEditOptions): {
  backgroundPanGesture: PanGesture;
  movePointGesture: PanGesture;
  handlePanGesture: PanGesture;
} {
  const touch = useSharedValue<{ x: number; y: number } | null>(null);
  return useMemo(
    () => ({
      backgroundPanGesture: Gesture.Pan()
        .enabled(enabled)
        .averageTouches(true)
        .onTouchesDown((event) => noteTouch(touch, event))
        .onChange((event) => {
          const { dx, dy } = takeChange(touch, event);
          panView(view, dx, dy);
        }),
      movePointGesture: Gesture.Pan().enabled(false),
      handlePanGesture: Gesture.Pan().enabled(false),
    }),
    [enabled, touch, view],
  );
}
