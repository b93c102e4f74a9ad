/** Type codes of plans, tasks and reports; 4 and 5 are none. */
export const PLAN_TYPE = {
  DRAW_LINE: 0,
  /** Recorded by driving. */
  RECORD_LINE: 1,
  DRAW_AREA: 2,
  RECORD_AREA: 3,
  PATROL_PLAN: 6,
  INSPECTION: 7,
} as const;

// An area plan is a polygon in the scene; every other plan is a line, patrols and inspections too.

export function isLinePlanType(type: unknown) {
  'worklet';
  return type === PLAN_TYPE.DRAW_LINE || type === PLAN_TYPE.RECORD_LINE;
}

export function isAreaPlanType(type: unknown) {
  'worklet';
  return type === PLAN_TYPE.DRAW_AREA || type === PLAN_TYPE.RECORD_AREA;
}

export function isRecordPlanType(type: unknown) {
  'worklet';
  return type === PLAN_TYPE.RECORD_LINE || type === PLAN_TYPE.RECORD_AREA;
}

export function isRoutePlanType(type: unknown) {
  'worklet';
  return type === PLAN_TYPE.PATROL_PLAN;
}

export function isInspectionPlanType(type: unknown) {
  'worklet';
  return type === PLAN_TYPE.INSPECTION;
}
