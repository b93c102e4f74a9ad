/*
 * Turns a task status frame into the running plan on the cloud map. The frame gives the ids, the
 * plan list gives the plan, and a second request is made only for an area plan that comes without
 * its coverage. The shared drawing decides by key whether a load is needed at all, which matters
 * because frames keep coming for the same task.
 */
import { getMapPlanPathApi, getPlanListApi } from '@/api/map';
import type { CloudSocketEnvelope } from '@/api/realtime';
import { listOf } from '@/components/page/answers';
import { recordsOf } from '@/lib/values';
import { globalToPoints } from '@/src/skiav1/converters/area-paths';
import { cloudPlanConverters } from '@/src/skiav1/converters/plans';
import { isAreaPlanType } from '@/src/skiav1/graphics/plan-types';
import { isRecord, type RobotRecord } from '@/stores/locale/readers';
import { createRunningPlanDrawing, QUIET, type RunningPlan } from '@/stores/running-plan';

const drawing = createRunningPlanDrawing('cloud', cloudPlanConverters);

/**
 * A missing message is parsed as "", which throws and ends as {} like other broken JSON. Valid
 * JSON that is no record gives {} too, so callers can take fields from the result without a check.
 */
function readMessage({ msg }: CloudSocketEnvelope): RobotRecord {
  try {
    const message = JSON.parse(msg ?? '');
    return isRecord(message) ? message : {};
  } catch {
    return {};
  }
}

/** A path that the server refuses leaves an area without it. */
async function loadCoverage(planId: string, robotId: string) {
  const { code, data } = await getMapPlanPathApi({ planId, robotId }, QUIET);
  return code === 200 ? data?.path : undefined;
}

async function load(planId: string, mapId: string, robotId: string): Promise<RunningPlan | null> {
  const plans = await listOf(getPlanListApi({ robotId, id: mapId }, QUIET));
  // Compared as strings, since ids may come as numbers: 502 and "502" are the same plan.
  const plan = plans.find((plan) => String(plan.planId) === planId);
  if (!plan) return null;
  const planType = Number(plan.planType);
  // The list's own coverage comes first and saves the request. Other plan types have none.
  const coverage = isAreaPlanType(planType)
    ? plan.global || (await loadCoverage(planId, robotId))
    : undefined;
  return {
    plan: { ...plan, planType },
    walls: recordsOf(plan.virtualWalls),
    areaPath: coverage
      ? { planId: plan.planId, paths: globalToPoints(coverage), visible: true }
      : undefined,
  };
}

/** Draws the plan of the task that a "devicestasktatus" frame tells of, on the map that shows. */
export async function syncTaskStatusLivePlanningScene(frame: CloudSocketEnvelope, mapId: string) {
  const { taskId, planId, robotId } = readMessage(frame);
  // Leaves the drawing as it is, unlike a task without a plan id, which goes on with an empty key
  // and clears it.
  if (!taskId || !mapId) return;
  const id = String(planId ?? '');
  // For example "501 on 11". The map is part of the key, so the same plan on another map is loaded
  // anew.
  const key = id && `${id} on ${mapId}`;
  await drawing.show(key, Date.now(), () => load(id, mapId, String(robotId ?? '')));
}

export const clearTaskStatusLivePlanningScene = drawing.clear;
