import { useEffect, useState } from 'react';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import type { CoverageMode, PlannedMap, PlanningMode, ShownPlan } from './mode';

/** Milliseconds until the map says that it loads: most answers are there by then. */
const PATIENCE = 300;

function draw({ graphics, areaPathGroups }: ShownPlan) {
  sceneManager.setPlanningGraphics(graphics);
  sceneManager.setPlanningAreaPathGroups(areaPathGroups);
}

interface Choice {
  plan?: PlanningDto;
  /** Another one with each press: the same plan is then loaded again. */
  press: object;
  coverage: CoverageMode;
}

/** Draws the chosen plan alone, first its outline. Gives whether the rest takes its time. */
export function useShownPlan(mode: PlanningMode, map: PlannedMap, choice: Choice): boolean {
  const { plan, press, coverage } = choice;
  const { run } = map.scene;
  const [waiting, setWaiting] = useState<PlanningDto>();

  // biome-ignore lint/correctness/useExhaustiveDependencies: the map is the one that `run` draws into
  useEffect(() => {
    const graphics = plan ? mode.outline(plan) : [];
    run(() => draw({ graphics, areaPathGroups: [] }));
    if (!plan) return;
    let isNewest = true;
    const timer = setTimeout(() => setWaiting(plan), PATIENCE);
    const end = () => {
      clearTimeout(timer);
      setWaiting(undefined);
    };
    mode.load(plan, map, coverage).then((shown) => {
      if (!isNewest) return;
      run(() => draw(shown));
      end();
    });
    return () => {
      isNewest = false;
      end();
    };
  }, [mode, plan, press, coverage, run]);
  return waiting !== undefined;
}
