import { useRef } from 'react';
import { useStoreOnce } from '@/components/map-edit/use-store-once';
import { dataOf } from '@/components/page/answers';
import {
  createCloudPlan,
  readCloudPlan,
  type SavedWall,
  saveCloudPlan,
} from '@/components/plans/cloud-plans';
import { recordsOf, wordsOf } from '@/lib/values';
import { coordinateText } from '@/src/skiav1/converters/outlines';
import { cloudPlanConverters } from '@/src/skiav1/converters/plans';
import { hasPlace } from '@/src/skiav1/converters/points';
import type { WallDto } from '@/src/skiav1/converters/types';
import type { SceneGraphic } from '@/src/skiav1/graphics/types';
import { useEditPlanStore } from '@/stores/edit-plan-store';
import type { EditedPlan } from './mode';

interface DrawnPlan {
  outline: SceneGraphic;
  walls: SceneGraphic[];
  /** Walls, as they were when the user deleted them. */
  removed: SceneGraphic[];
  /** What the server held when the editor opened. An item is replaced with each change of it. */
  before: SceneGraphic[];
}

const { planningGraphicToBackend, wallGraphicToBackend } = cloudPlanConverters;

const leave = ({ wallId, deleted, points }: WallDto): SavedWall => ({
  wallId,
  deleted: deleted === 1 ? 1 : 0,
  points: coordinateText(recordsOf(points)),
});

/**
 * Saves a plan of the fleet server. Others draw there, too: what the user has left alone stays as the
 * server has it by now. A plan that somebody has deleted meanwhile is stored as a new one.
 */
export function useSavePlan(opened: EditedPlan, robotId: string) {
  const onMap = { mapId: opened.mapId, robotId };
  const planId = useRef(opened.planId);
  const wasCreationLost = useRef(false);

  /** Walls that each save has found before it stored its own. */
  const found = useRef<string[]>([]);
  const unknown = useRef<WallDto[]>([]);
  const [storeOnce] = useStoreOnce(async () =>
    unknown.current.map(({ wallId, points }) => ({ id: wallId, places: recordsOf(points) })),
  );

  async function createAnew() {
    const created = await dataOf(createCloudPlan(opened, onMap, wasCreationLost));
    const id = wordsOf(created?.planId);
    if (!id) throw new Error('The new plan has no id');
    useEditPlanStore.setState({ unsavedId: id });
    planId.current = id;
  }

  return async ({ outline, walls, removed, before }: DrawnPlan) => {
    const stored = await readCloudPlan(planId.current, onMap);
    if (!stored) await createAnew();
    const isLeft = (item: SceneGraphic) =>
      planId.current === opened.planId && before.includes(item);

    const held = recordsOf(stored?.virtualWalls);
    const isHeld = ({ id }: SceneGraphic) => held.some(({ wallId }) => wallId === id);
    unknown.current = held.filter(({ wallId }) => !found.current.includes(wallId));
    found.current.push(...unknown.current.map(({ wallId }) => wallId));

    const changed = walls.filter((wall) => !isLeft(wall));
    const added = [...changed, ...removed]
      .filter((wall) => !isHeld(wall))
      .map((wall) => ({ id: wall.id, places: wallGraphicToBackend(wall).points }));
    return storeOnce(added, (idOf) => {
      const write = (deleted: 0 | 1) => (wall: SceneGraphic) => ({
        wallId: isHeld(wall) ? wall.id : idOf(wall.id),
        deleted,
        points: wallGraphicToBackend(wall).pointSeq,
      });
      const own = [
        ...changed.map(write(0)),
        // One that the server has never had need not go.
        ...removed.map(write(1)).filter(({ wallId }) => wallId),
      ];
      const left = held.filter((wall) => !own.some(({ wallId }) => wallId === wall.wallId));
      return saveCloudPlan(
        { planId: planId.current, robotId },
        stored && isLeft(outline)
          ? recordsOf(stored.points).filter(hasPlace)
          : planningGraphicToBackend(outline).points,
        [...left.map(leave), ...own],
      );
    });
  };
}
