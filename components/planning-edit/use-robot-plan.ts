import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import { getPlansPlanDetail, getPlansVirtualWall } from '@/api-locale/map';
import type { LayerState } from '@/components/map-scene/use-layers';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import { dataOf } from '@/components/page/answers';
import { loadPlanningAreaPathGroups } from '@/components/plans/robot-plans';
import { logFailure } from '@/lib/log';
import { robotPlanConverters } from '@/src/skiav1/converters/plans';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { sceneManager } from '@/src/skiav1/scene/manager';

interface RobotPlan {
  /** "" while the robot doesn't hold it. */
  planId: string;
  /** Shows until then. */
  draft: PlanningDto | null;
  onShown(plan: PlanningDto): void;
}

/** Draws the plan as the robot holds it, with its walls and its coverage; at each set-up of the scene. */
export function useRobotPlan({ run }: MapSceneState, options: RobotPlan) {
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });
  const [state, setState] = useState<LayerState>('loading');
  const newest = useRef(0);

  const load = useCallback(
    async (planId = latest.current.planId) => {
      let isThere = false;
      run(() => {
        isThere = true;
      });
      if (!isThere) return;
      newest.current += 1;
      const turn = newest.current;
      /** Only for the newest load, and while the scene is there for it. */
      const draw = (action: () => void) => turn === newest.current && run(action);
      const { draft, onShown } = latest.current;
      setState('loading');
      try {
        const plan = planId ? await dataOf(getPlansPlanDetail({ planId })) : draft;
        if (planId && !plan) throw new Error('The robot does not know the plan');
        const walls = planId ? await dataOf(getPlansVirtualWall({ planId })) : [];
        draw(() => {
          sceneManager.setPlanningGraphics(
            plan ? robotPlanConverters.backendPlanningToGraphics(plan, walls ?? []) : [],
          );
          // The user may have given the draft another name.
          if (plan && planId) onShown(plan);
          setState('ready');
        });
        if (!plan) return;
        const { planType } = plan;
        const groups = planId ? loadPlanningAreaPathGroups({ planId, planType }) : [];
        // Nothing waits for the coverage.
        Promise.resolve(groups).then((paths) =>
          draw(() => sceneManager.setPlanningAreaPathGroups(paths)),
        );
      } catch (error) {
        logFailure('[planning-edit]', error);
        draw(() => setState('failed'));
      }
    },
    [run],
  );

  useLayoutEffect(() => {
    load();
    return () => {
      newest.current += 1;
    };
  }, [load]);

  return { state, load };
}
