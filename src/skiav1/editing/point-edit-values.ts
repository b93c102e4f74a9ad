import { makeMutable, type SharedValue } from 'react-native-reanimated';
import type { PointViewModel } from '../graphics/types';
import { DEFAULT_ASSIST_RING_RADIUS } from './point-edit-config';

/** The business point under edit, as UI-thread values: one set for each view. */
export interface PointEditMutables {
  /** The layers hide their stored copy of this point and draw it from these values. */
  editPointId: SharedValue<string>;
  /** Scene units by which a move in progress shifts the point. */
  movePreviewX: SharedValue<number>;
  movePreviewY: SharedValue<number>;
  movePreviewActive: SharedValue<boolean>;
  editX: SharedValue<number>;
  editY: SharedValue<number>;
  /** Heading, scene radians. */
  editAngle: SharedValue<number>;
  /** Half sizes of a ride-elevator point's assist box, in units that keep their size on the screen. */
  editAssistWidth: SharedValue<number>;
  editAssistHeight: SharedValue<number>;
}

export const createPointEditMutables = (): PointEditMutables => ({
  editPointId: makeMutable(''),
  movePreviewX: makeMutable(0),
  movePreviewY: makeMutable(0),
  movePreviewActive: makeMutable(false),
  editX: makeMutable(0),
  editY: makeMutable(0),
  editAngle: makeMutable(0),
  editAssistWidth: makeMutable(DEFAULT_ASSIST_RING_RADIUS),
  editAssistHeight: makeMutable(DEFAULT_ASSIST_RING_RADIUS),
});

/** Copies a point in and forgets a move in progress. */
export function syncPointToMutables(
  mutables: PointEditMutables,
  pointId: string,
  x: number,
  y: number,
  angle: number,
  assistWidth?: number | null,
  assistHeight?: number | null,
) {
  'worklet';
  mutables.editPointId.set(pointId);
  mutables.movePreviewX.set(0);
  mutables.movePreviewY.set(0);
  mutables.movePreviewActive.set(false);
  mutables.editX.set(x);
  mutables.editY.set(y);
  mutables.editAngle.set(angle);
  mutables.editAssistWidth.set(assistWidth ?? DEFAULT_ASSIST_RING_RADIUS);
  mutables.editAssistHeight.set(assistHeight ?? DEFAULT_ASSIST_RING_RADIUS);
}

export type EditedPoint = Pick<
  PointViewModel,
  'x' | 'y' | 'angle' | 'assistWidth' | 'assistHeight'
>;

/** What drags have made of the point, but for a move in progress. */
export function getEditedPoint(mutables: PointEditMutables): EditedPoint {
  'worklet';
  return {
    x: mutables.editX.get(),
    y: mutables.editY.get(),
    angle: mutables.editAngle.get(),
    assistWidth: mutables.editAssistWidth.get(),
    assistHeight: mutables.editAssistHeight.get(),
  };
}
