import { useRef } from 'react';
import type { ListItem } from '@/components/map-edit/merge-lists';
import { useWholeList } from '@/components/map-edit/use-whole-list';
import { dataOf } from '@/components/page/answers';
import {
  createCloudPlan,
  readCloudPlan,
  type SavedVertex,
  type SavedWall,
  saveCloudPlan,
} from '@/components/plans/cloud-plans';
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

const readOutline = (points: PlanningDto['points'] | undefined): Part => ({
  id: 'outline',
  vertices: recordsOf(points)
    .filter(hasPlace)
    .map(({ position, orientation }) => ({ position, orientation })),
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
 * stored as a new one. `before`: what the server held when the editor opened; another list begins anew.
 */
export function useSavePlan(opened: EditedPlan, robotId: string, before: SceneGraphic[]) {
  const onMap = { mapId: opened.mapId, robotId };
  const planId = useRef(opened.planId);
  const wasCreationLost = useRef(false);
  const theirs = useRef<Part[]>([]);
  const parts = useWholeList<Part>(before, {
    read: async () => theirs.current,
    write: ([outline, ...walls], gone) =>
      saveCloudPlan({ planId: planId.current, robotId }, outline?.vertices ?? [], [
        ...walls.map(writeWall),
        ...gone.map((wall) => ({ ...writeWall(wall), deleted: 1 as const })),
      ]),
    placesOf: ({ wall }) => wall?.corners,
  });

  async function createAnew() {
    const created = await dataOf(createCloudPlan(opened, onMap, wasCreationLost));
    const id = wordsOf(created?.planId);
    if (!id) throw new Error('The new plan has no id');
    useEditPlanStore.setState({ unsavedId: id });
    planId.current = id;
  }

  return {
    async save(items: SceneGraphic[]) {
      const stored = await readCloudPlan(planId.current, onMap);
      if (!stored) await createAnew();
      theirs.current = [
        readOutline(stored?.points),
        ...recordsOf(stored?.virtualWalls).map(readWall),
      ];
      const loaded = planId.current === opened.planId ? before : [];
      return parts.save(loaded.map(readGraphic), items.map(readGraphic));
    },
    removeWall: (wall: SceneGraphic) => parts.remove(readGraphic(wall)),
  };
}
