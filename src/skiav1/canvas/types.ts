import type { ReactNode, RefObject } from 'react';
import type { DerivedValue, SharedValue } from 'react-native-reanimated';
import type { RasterSceneMetrics } from '../graphics/types';
import type { SceneClaim } from '../scene/claim';
import type { ViewValues } from '../scene/view-values';

/** What the canvas reads of the scene manager. */
export type CanvasView = Omit<ViewValues, 'fittedScale'> & {
  readonly rasterMetrics: RasterSceneMetrics | null;
};

export interface SceneCanvasProps {
  view: CanvasView;
  /**
   * What rests on the map, in scene units: images, zones, plans, points. While the view moves, a
   * finished picture of it moves; it is drawn anew at rest. Every new function draws it anew too:
   * keep it with `useCallback`, and let the layers read what they show from their stores.
   *
   * The scale handed over changes only when the picture is drawn: marks that keep their size on the
   * screen take it. Of the other UI-thread values nothing here may depend.
   */
  still(scale: SharedValue<number>): ReactNode;
  /** What moves by itself or under a finger, above all that is still, in scene units. */
  live?(scale: SharedValue<number>): ReactNode;
  /** In screen points, on top: what doesn't move with the map. */
  screen?: ReactNode;
  /** 0 to 1, of still and live. */
  opacity?: DerivedValue<number>;
  /** False while another screen lies over this one: nothing is drawn then. */
  active?: boolean;
  /** Of the screen around it: under another screen that has claimed the scene, `still` stays as it was. */
  claim?: RefObject<SceneClaim | null>;
  /** The colour around the map. */
  ground?: string;
  /**
   * Numbers what `still` draws, from 1 upwards; `shownEdition` follows as soon as that is seen, so that
   * what a finger has left behind can stay in `live` until then.
   */
  edition?: number;
  shownEdition?: SharedValue<number>;
}

/** Around the map, unless a screen has another. */
export const CANVAS_COLOR = '#EEF1F5';

/** Milliseconds after the last drawing, until the small picture of the whole map follows. */
export const OVERVIEW_DELAY = 300;
