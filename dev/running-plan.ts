import { SCENE_COORDINATE_RESOLUTION as METRE } from '@/src/skiav1/constants';
import { PLAN_TYPE } from '@/src/skiav1/graphics/plan-types';
import { useLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';

/** Metres. */
const HALL = { width: 140, height: 120 };
const LANES = 240;
const STEP = 0.1;

/** Pixels of 0.05 m. */
export const HALL_FLOOR = {
  width: HALL.width * 20,
  height: HALL.height * 20,
  columns: 2,
  rows: 2,
};

/** A robot at work in a hall as large as they come: the lanes of its plan, as a robot reports them. */
export function showRunningPlan() {
  const item = { id: 'hall', planId: 'hall', mapId: '', visible: true, version: 1, updatedAt: 1 };
  const at = (x: number, y: number) => ({ x: x * METRE, y: -y * METRE });
  const [right, top] = [HALL.width - 1, HALL.height - 1];
  const lane = (i: number) => {
    const x = 1 + ((right - 1) * (i + 0.5)) / LANES;
    return Array.from({ length: Math.round((top - 1) / STEP) }, (_, step) =>
      at(x, 1 + step * STEP),
    );
  };
  useLiveOverlayStore.getState().replacePlanningScene({
    areas: [
      {
        ...item,
        planType: PLAN_TYPE.DRAW_AREA,
        points: [at(1, 1), at(right, 1), at(right, top), at(1, top)],
      },
    ],
    areaPaths: [{ ...item, paths: Array.from({ length: LANES }, (_, i) => lane(i)) }],
    lines: [],
    walls: [],
  });
}
