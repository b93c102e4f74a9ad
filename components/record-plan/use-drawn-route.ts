/*
 * Draws a recorded route into the shared map scene and stores, and remembers it so that it can be
 * drawn again. Both recording modes use the hook and give it their own converters. Everything goes
 * through `show`, which notes the latest route before it asks the scene to draw.
 */
import { useCallback, useEffect, useRef } from 'react';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { PlanConverters } from '@/src/skiav1/converters/plans';
import type { PointConverters } from '@/src/skiav1/converters/points';
import type { RecordPlanState } from '@/src/skiav1/converters/types';
import { createClientId } from '@/src/skiav1/graphics/ids';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { usePlanningStore, usePointStore } from '@/src/skiav1/scene/stores';
import type { TaughtPlan } from './mode';
import { createPlanningDraftFromRecordPlan, RECORD_PLAN } from './record-plan';

interface Converters {
  plans: PlanConverters;
  points: PointConverters;
}

/**
 * The id is made on the phone, for a plan that has none yet.
 */
export const newPlanId = () => createClientId('planningId_');

/**
 * Undefined clears the map: the graphics and points are set to empty lists and the ids to null.
 */
function draw(state: RecordPlanState | undefined, { plans, points }: Converters) {
  const plan = state && createPlanningDraftFromRecordPlan(state, newPlanId());
  const id = plan?.planId ?? null;
  sceneManager.setPlanningGraphics(plan ? [plans.backendPlanningToGraphic(plan)] : []);
  usePointStore.getState().setPoints(points.backendListToPointViewModels(plan?.points ?? []));
  // The three ids change together, so the route is at once the recorded, the selected and the
  // drawn plan.
  usePlanningStore.setState({ recordPlanGraphicId: id, selectedId: id, drawingGraphicId: id });
}

/**
 * Keeps a recorded route on the map, also when the scene is set up anew. The frames of a robot on its
 * own network add their points to it by themselves, until the screen goes.
 */
export function useDrawnRoute({ run }: MapSceneState, converters: Converters) {
  const latest = useRef<RecordPlanState>(undefined);

  const show = useCallback(
    (state: RecordPlanState | undefined) => {
      // Noted at once, outside `run`, so callers can read it without waiting for the scene.
      latest.current = state;
      run(() => draw(state, converters));
    },
    [run, converters],
  );
  // `show` changes when `run` does, and the latest route is then drawn again. On the first run
  // there is none yet.
  useEffect(() => {
    if (latest.current) show(latest.current);
  }, [show]);
  useEffect(() => () => usePlanningStore.getState().setRecordPlanGraphicId(null), []);

  // Shows an empty route under the plan's data, so points have a graphic to belong to.
  const begin = useCallback(
    (plan: TaughtPlan) => {
      const before = latest.current;
      const state = { ...plan, planDesc: null, points: [], status: RECORD_PLAN.start };
      show(state);
      return () => {
        // If a report has replaced the empty route meanwhile, it is newer than what was there
        // before and stays.
        if (latest.current === state) show(before);
      };
    },
    [show],
  );
  return { latest, show, begin };
}
