import { useEffect, useLayoutEffect, useMemo, useRef } from 'react';
import { type MapSceneState, useMapScene } from '@/components/map-scene/use-map-scene';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { getPlanKey } from '@/src/skiav1/graphics/plans';
import type { SceneGraphic } from '@/src/skiav1/graphics/types';
import { buildPlanningSceneData, buildPlanningWallGraphics } from '@/src/skiav1/plans/plan-list';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { usePlanningStaticLayerStore } from '@/src/skiav1/scene/stores';
import {
  getPlanningWallDetailLoader,
  type PlanningWallDetailLoader,
  setPlanningWallDetailLoader,
} from '@/src/skiav1/scene/wall-details';
import type { QueueJobDraft } from './queue-jobs';
import type { QueueMap, QueueSceneMode } from './scene-modes';

interface QueueSceneOptions {
  /** The current map; the robot's while there is none. "" when neither is known. */
  mapId: string;
  /** The fleet server's, once they are known. */
  maps?: readonly QueueMap[];
  /** On the fleet server. */
  robotId?: string;
  /** Those of the map. */
  plans: readonly PlanningDto[];
  /** All jobs, of every map. */
  queue: readonly QueueJobDraft[];
  /** All queued plans of the map show, with their numbers; else the selected one alone. */
  showsQueue: boolean;
  /** The selected job or plan. One of another map shows nowhere. */
  selected?: { planId: string; mapId: string } | null;
}

/** The map of the queue editor: nothing on it can be touched, for plans are chosen in the lists. */
export function useQueueScene(mode: QueueSceneMode, options: QueueSceneOptions): MapSceneState {
  const { mapId, maps, robotId, plans, queue, showsQueue, selected } = options;
  const scene = useMapScene({
    source: mode.source,
    mapId,
    followsFocus: true,
    load: { image: mode.imageOf(mapId, maps) },
  });
  const { run } = scene;
  useWallLoader(mode, plans);

  const chosen =
    selected?.mapId === mapId ? plans.find(({ planId }) => planId === selected.planId) : undefined;
  const chosenId = chosen?.planId ?? null;
  const alone = chosen ? [{ planId: chosen.planId, serialNum: 0 }] : [];
  // For a while the plans may still be those of the former map.
  const queued = queue.filter((job) => job.mapId === mapId);
  const graphics = useGraphics(mode, plans, showsQueue ? queued : alone);

  useEffect(() => {
    run(() => {
      const layer = usePlanningStaticLayerStore.getState();
      layer.setVisible(true);
      layer.setShowOrderLabels(showsQueue);
      sceneManager.setStaticPlanningLayerGraphics(graphics);
      sceneManager.setSelectedStaticPlanningId(chosenId);
    });
  }, [run, graphics, chosenId, showsQueue]);

  useEffect(() => {
    const show = (groups: Awaited<ReturnType<QueueSceneMode['loadCoverage']>>) =>
      run(() => sceneManager.setStaticPlanningLayerAreaPathGroups(groups));
    show([]);
    if (!chosen) return;
    let isNewest = true;
    mode.loadCoverage(chosen, robotId).then((groups) => isNewest && show(groups));
    return () => {
      isNewest = false;
    };
  }, [run, mode, chosen, robotId]);

  // Without a map there is nothing to wait for.
  return useMemo(() => (mapId === '' ? { ...scene, isLoading: false } : scene), [scene, mapId]);
}

/** The same for the same plan with the same number: the map then asks for no walls again. */
const drawings = new WeakMap<PlanningDto, { serial: number; graphics: SceneGraphic[] }>();

function draw(plan: PlanningDto, serial: number, { converters }: QueueSceneMode) {
  const known = drawings.get(plan);
  if (known?.serial === serial) return known.graphics;
  const graphics = buildPlanningSceneData([plan], converters).graphics.map((graphic) => ({
    ...graphic,
    style: { ...graphic.style, order: serial },
    data: { ...graphic.data, queueSerialNum: serial },
  }));
  drawings.set(plan, { serial, graphics });
  return graphics;
}

/** Each plan once, though several jobs may run it: the last one's number counts. */
function useGraphics(
  mode: QueueSceneMode,
  plans: readonly PlanningDto[],
  shown: readonly Pick<QueueJobDraft, 'planId' | 'serialNum'>[],
) {
  const numbers = new Map(shown.map(({ planId, serialNum }) => [planId, serialNum]));
  const drawn = plans.filter(({ planId }) => numbers.has(planId));
  const key = drawn.map(({ planId }) => `${planId} ${numbers.get(planId)}`).join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for what is drawn
  return useMemo(
    () => drawn.flatMap((plan) => draw(plan, numbers.get(plan.planId)!, mode)),
    [mode, plans, key],
  );
}

/** Tells the map of the selected plan's walls, as long as the screen is there. */
function useWallLoader(mode: QueueSceneMode, plans: readonly PlanningDto[]) {
  const latest = useRef(plans);
  useLayoutEffect(() => {
    latest.current = plans;
  });
  useLayoutEffect(() => {
    const load: PlanningWallDetailLoader = async (graphic) => {
      const plan = latest.current.find(({ planId }) => planId === getPlanKey(graphic));
      const walls = plan ? await mode.loadWalls(plan) : [];
      return { graphics: buildPlanningWallGraphics(walls, mode.converters), areaPathGroups: [] };
    };
    const former = getPlanningWallDetailLoader();
    setPlanningWallDetailLoader(load);
    return () => {
      // Another screen may have come since.
      if (getPlanningWallDetailLoader() === load) setPlanningWallDetailLoader(former);
    };
  }, [mode]);
}
