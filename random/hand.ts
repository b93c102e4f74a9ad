import { act, screen } from '@testing-library/react-native';
import { tapDeleteHandle } from '@/jest/open-map-editor';
import { outlineOf } from '@/src/skiav1/converters/outlines';
import { sceneToMetres } from '@/src/skiav1/geometry/units';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { MapScene } from '@/src/skiav1/view/MapScene';

/* The finger on a map, as the project's own component tests have it (see those of the three editors). */

// biome-ignore lint/suspicious/noExplicitAny: what lies on the map
type Any = any;
export type Place = [x: number, y: number];

export interface OnMap {
  id: string;
  /** Metres. */
  places: Place[];
  type?: number;
}

/** After a failed load a finger only moves the map about. */
export const canEdit = () => sceneManager.mode !== 'navigate';

export interface MapHand {
  shown(): OnMap[];
  inHand(): string | undefined;
  take(id: string): Promise<unknown>;
  /** What is in hand, to the right, in scene units. */
  shift(by: number): Promise<unknown>;
  /** The user wants it gone, and is asked. */
  remove(id: string): Promise<unknown>;
}

const metres = (points: { x: number; y: number }[]) =>
  points.map((point): Place => {
    const { x, y } = sceneToMetres(point);
    return [x, y];
  });
const drawn = (graphic: Any): OnMap => ({
  id: String(graphic.id),
  places: metres(outlineOf(graphic)),
});
const moved = (graphic: Any, by: number) =>
  graphic.points
    ? { points: graphic.points.map(({ x, y }: Any) => ({ x: x + by, y })) }
    : { x: graphic.x + by, transform: { ...graphic.transform, x: graphic.transform.x + by } };

export const ZONES: MapHand & { corner(x: number, y: number): Promise<unknown> } = {
  shown: () => sceneManager.graphics.map(drawn),
  inHand: () => sceneManager.selectedId ?? undefined,
  take: (id) => act(async () => sceneManager.setSelectedId(id)),
  shift: (by) =>
    act(async () => {
      const one = sceneManager.graphics.find(({ id }) => id === sceneManager.selectedId);
      if (one) sceneManager.updateGraphic(one.id, moved(one, by));
    }),
  remove: (id) => act(async () => sceneManager.setSelectedId(id)),
  corner: (x, y) => act(async () => sceneManager.addPointToDrawing({ x, y })),
};

export const POINTS: MapHand & { putDown(): Promise<unknown> } = {
  shown: () =>
    sceneManager.businessPoints.map((point) => ({
      id: point.pointId,
      places: metres([point]),
      type: point.pointType,
    })),
  inHand: () => sceneManager.selectedPointId ?? undefined,
  take: (id) => act(async () => sceneManager.selectBusinessPoint(id)),
  putDown: () => act(async () => sceneManager.selectBusinessPoint(null)),
  shift: (by) =>
    act(async () => {
      const one = sceneManager.businessPoints.find(
        ({ pointId }) => pointId === sceneManager.selectedPointId,
      );
      if (one) sceneManager.updateBusinessPoint(one.pointId, { x: one.x + by });
    }),
  remove: async (id) => {
    await act(async () => sceneManager.selectBusinessPoint(id));
    tapDeleteHandle(id);
  },
};

/** The outline comes first, then its walls. */
export const PLAN: MapHand & { corner(x: number, y: number): Promise<unknown> } = {
  shown: () => sceneManager.planningGraphics.map(drawn),
  inHand: () => sceneManager.selectedPlanningId ?? undefined,
  take: (id) => act(async () => sceneManager.setSelectedPlanningId(id)),
  shift: (by) =>
    act(async () => {
      const one = sceneManager.selectedPlanningGraphic;
      if (one) sceneManager.updatePlanningGraphic(one.id, moved(one, by));
    }),
  remove: async (id) => {
    await act(async () => sceneManager.setSelectedPlanningId(id));
    screen.UNSAFE_getAllByType(MapScene).at(-1)!.props.onRequestDeleteWall?.();
  },
  corner: (x, y) => act(async () => sceneManager.addPlanningPointToDrawing({ x, y })),
};
