import { useRef } from 'react';
import { getPlanListApi } from '@/api/map';
import type { ListItem } from '@/components/map-edit/merge-lists';
import { useWholeList } from '@/components/map-edit/use-whole-list';
import { dataOf } from '@/components/page/answers';
import {
  createCloudPlan,
  type SavedVertex,
  type SavedWall,
  saveCloudPlan,
} from '@/components/plans/cloud-plans';
import { lookTwice } from '@/lib/look-twice';
import { recordsOf, wordsOf } from '@/lib/values';
import { coordinateText } from '@/src/skiav1/converters/outlines';
import { cloudPlanConverters } from '@/src/skiav1/converters/plans';
import { hasPlace } from '@/src/skiav1/converters/points';
import type { BackendPosition, PlanningDto, WallDto } from '@/src/skiav1/converters/types';
import { isPlanGraphic } from '@/src/skiav1/graphics/plans';
import type { SceneGraphic } from '@/src/skiav1/graphics/types';
import { useEditPlanStore } from '@/stores/edit-plan-store';
import type { EditedPlan } from './mode';
import { isNewItem } from './plan-items';

/** What of a plan can be changed by itself: its outline, or a wall. */
interface Part extends ListItem {
  vertices?: SavedVertex[];
  /** One value: whoever moves a wall that somebody else has deleted wants it to be there. */
  wall?: { corners: BackendPosition[]; deleted: number };
}

const readOutline = (points: PlanningDto['points']): Part => ({
  id: 'outline',
  vertices: recordsOf(points).map(({ position, orientation }) => ({ position, orientation })),
});

const readWall = ({ wallId, points, deleted }: WallDto): Part => ({
  id: wallId,
  wall: { corners: recordsOf(points), deleted },
});

const readGraphic = (item: SceneGraphic) =>
  isPlanGraphic(item)
    ? readOutline(cloudPlanConverters.planningGraphicToBackend(item).points)
    : readWall(cloudPlanConverters.wallGraphicToBackend(item));

const writeWall = ({ id, wall }: Part): SavedWall => ({
  wallId: isNewItem({ id }) ? '' : id,
  deleted: Number(wall?.deleted) === 1 ? 1 : 0,
  points: coordinateText(wall?.corners ?? []),
});

/**
 * Saves a plan of the fleet server, on which others work, too. One that somebody has deleted meanwhile is
 * stored as a new one. `before`: the plan as the server held it when the editor opened; another list
 * begins anew.
 */
export function useSavePlan(opened: EditedPlan, robotId: string, before: PlanningDto[]) {
  const onMap = { mapId: opened.mapId, robotId };
  const planId = useRef(opened.planId);
  const wasCreationLost = useRef(false);
  /** The last save has failed as the map had no plan at all. If that is so again, it is true. */
  const wasEmpty = useRef(false);
  /** The plan, if it is among them: what the editor opened with no longer is, once a new one replaces it. */
  const current = (plans: PlanningDto[]) =>
    plans.filter((plan) => String(plan.planId) === planId.current);
  const { save, remove } = useWholeList<PlanningDto, SceneGraphic, Part>(before, {
    async load() {
      const answer = await lookTwice(
        () => dataOf(getPlanListApi({ robotId, id: opened.mapId })),
        (plans) => current(recordsOf(plans)).length > 0,
      );
      const plans = recordsOf(answer);
      const isEmpty = answer?.length === 0;
      const isTrue = plans.length > 0 || (isEmpty && wasEmpty.current);
      wasEmpty.current = isEmpty;
      if (!isTrue) throw new Error('The fleet server names no plan');
      if (current(plans).length === 0) await createAnew();
      return plans;
    },
    readStored: (plans) =>
      current(plans).flatMap(({ points, virtualWalls }) => [
        readOutline(points),
        ...recordsOf(virtualWalls).map(readWall),
      ]),
    show: (plans) =>
      current(plans).flatMap((plan) =>
        cloudPlanConverters.backendPlanningToGraphics(plan, plan.virtualWalls ?? []),
      ),
    readShown: (items) => items.map(readGraphic),
    async write([outline, ...walls], gone) {
      const answer = await saveCloudPlan(
        { planId: planId.current, robotId },
        outline?.vertices?.filter(hasPlace) ?? [],
        [
          ...walls.map(writeWall),
          ...gone.map((wall) => ({ ...writeWall(wall), deleted: 1 as const })),
        ],
      );
      if (answer.code === 200) useEditPlanStore.getState().markSaved(planId.current);
      return answer;
    },
    placesOf: ({ wall, vertices = [] }) =>
      wall?.corners ?? vertices.map(({ position }) => position),
  });

  async function createAnew() {
    const created = await dataOf(createCloudPlan(opened, onMap, wasCreationLost));
    const id = wordsOf(created?.planId);
    if (!id) throw new Error('The new plan has no id');
    useEditPlanStore.setState(({ unsavedIds }) => ({ unsavedIds: [...unsavedIds, id] }));
    planId.current = id;
  }

  return { save, removeWall: remove };
}
