/*
 * Presses buttons and handles things on a map for the simulated user. `tap` finds buttons through
 * `look`, while ZONES, POINTS and PLAN offer one set of actions over three parts of the shared
 * `sceneManager`. The selection lives there, so a thing has to be taken before it can be shifted.
 * Places come out in metres, but shifts go in as scene units.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { fireEvent, screen } from '@testing-library/react-native';
import { tapDeleteHandle } from '@/jest/open-map-editor';
import { outlineOf } from '@/src/skiav1/converters/outlines';
import { sceneToMetres } from '@/src/skiav1/geometry/units';
import type { SceneGraphic, ScenePoint } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { note } from './play';
import { look } from './see';

/* The user's finger, also on a map: there as the component tests of the three editors have it. */

/** Presses what is there, or comes within the time. */
export async function tap(name: string | RegExp, ms = 3000) {
  // Text must match the whole label, so 'Save' doesn't press 'Save as'; a pattern may match a
  // part.
  const isIt = (label: string) => (typeof name === 'string' ? label === name : name.test(label));
  // Looks at least once, even with 0 ms, then every 100 ms. After a press it waits once more, so
  // the page can react before the caller goes on. A miss gives false and a note instead of an
  // error.
  for (let past = 0; past <= ms; past += 100) {
    const button = look().buttons.find(({ label, isGrey }) => !isGrey && isIt(label));
    if (button) fireEvent.press(button.part);
    await wait(100);
    if (button) return true;
  }
  note(`      no "${name}"`);
  return false;
}

interface OnMap {
  id: string;
  /** Metres. */
  places: [x: number, y: number][];
  type?: number;
}

export interface MapHand {
  shown(): OnMap[];
  inHand(): string | undefined;
  take(id: string): void;
  /** What is in hand, to the right, in scene units. */
  shift(by: number): void;
  putDown(): unknown;
  /** The user wants it gone, and is asked. */
  remove(id: string): void;
}

/** After a failed load a finger only moves the map about. */
export const canEdit = () => sceneManager.mode !== 'navigate';

const metres = (points: ScenePoint[]) =>
  points.map((point): [number, number] => {
    const { x, y } = sceneToMetres(point);
    return [x, y];
  });
const drawn = (graphic: SceneGraphic) => ({ id: graphic.id, places: metres(outlineOf(graphic)) });
/**
 * Gives just the fields to update. Where a graphic has a position instead of points, its transform
 * must move along, or the two would disagree.
 */
function moved(graphic: SceneGraphic, by: number) {
  const right = <T extends ScenePoint>(point: T) => ({ ...point, x: point.x + by });
  if ('points' in graphic) return { points: graphic.points.map(right) };
  if ('x' in graphic) return { x: graphic.x + by, transform: right(graphic.transform!) };
  return {};
}

export const ZONES: MapHand = {
  shown: () => sceneManager.graphics.map(drawn),
  inHand: () => sceneManager.selectedId ?? undefined,
  take: (id) => sceneManager.setSelectedId(id),
  shift(by) {
    const one = sceneManager.graphics.find(({ id }) => id === sceneManager.selectedId);
    if (one) sceneManager.updateGraphic(one.id, moved(one, by));
  },
  putDown: () => tap('Done'),
  // Selects and no more; the caller still has to press Delete.
  remove: (id) => sceneManager.setSelectedId(id),
};

export const POINTS: MapHand = {
  shown: () =>
    sceneManager.businessPoints.map((point) => ({
      id: point.pointId,
      places: metres([point]),
      type: point.pointType,
    })),
  inHand: () => sceneManager.selectedPointId ?? undefined,
  take: (id) => sceneManager.selectBusinessPoint(id),
  shift(by) {
    const own = sceneManager.selectedPointId;
    const point = sceneManager.businessPoints.find(({ pointId }) => pointId === own);
    if (point) sceneManager.updateBusinessPoint(point.pointId, { x: point.x + by });
  },
  // Needs no button, unlike the other two hands.
  putDown: () => sceneManager.selectBusinessPoint(null),
  remove(id) {
    sceneManager.selectBusinessPoint(id);
    tapDeleteHandle(id);
  },
};

/** The outline comes first, then its walls. */
export const PLAN: MapHand = {
  shown: () => sceneManager.planningGraphics.map(drawn),
  inHand: () => sceneManager.selectedPlanningId ?? undefined,
  take: (id) => sceneManager.setSelectedPlanningId(id),
  shift(by) {
    const one = sceneManager.selectedPlanningGraphic;
    if (one) sceneManager.updatePlanningGraphic(one.id, moved(one, by));
  },
  putDown: () => tap('Done'),
  remove(id) {
    sceneManager.setSelectedPlanningId(id);
    // The callback gets no id, so the wall must be selected first.
    screen.UNSAFE_getAllByType(MapScene).at(-1)!.props.onRequestDeleteWall?.();
  },
};
