import { getPlansPlanPath, getPlansVirtualWall } from '@/api-locale/map';
import * as tasks from '@/api-locale/task';
import { logFailure } from '@/lib/log';
import type { TextKey } from '@/locales';
import { robotAreaPathConverters } from '@/src/skiav1/converters/area-paths';
import type { PlanningDto, WallDto } from '@/src/skiav1/converters/types';
import { isAreaPlanType } from '@/src/skiav1/graphics/plan-types';
import type { AreaPathGroup } from '@/src/skiav1/graphics/types';
import { useLocaleRobotStore, useTaskStatusStorage } from '@/stores/locale';

/* Plans of the robot on whose own network the phone is. Nothing here throws. */

async function orElse<T>(otherwise: T, load: () => Promise<T>): Promise<T> {
  try {
    return await load();
  } catch (error) {
    logFailure('[planning-page-service]', error);
    return otherwise;
  }
}

export const loadPlanningVirtualWalls = (planId: string): Promise<WallDto[]> =>
  orElse([], async () => (await getPlansVirtualWall({ planId })).data || []);

type Coverable = Pick<PlanningDto, 'planId' | 'planType' | 'modeType'>;

/** The coverage of an area plan in a task mode, else in the plan's own; none for a route. */
export const loadPlanningAreaPathGroups = (
  { planId, planType, modeType }: Coverable,
  taskMode: number | null = null,
): Promise<AreaPathGroup[]> =>
  orElse([], async () => {
    if (!isAreaPlanType(planType)) return [];
    const { data } = await getPlansPlanPath({ planId, modeType: taskMode ?? modeType });
    return data ? [robotAreaPathConverters.backendPlanningAreaPathToGroup(data)] : [];
  });

/** Whether the running task leaves the plan alone: one that names no plans may use them all. */
export const guardPlanMutation = (planId: string): Promise<boolean> =>
  orElse(true, async () => {
    const { taskId } = useTaskStatusStorage.getState().realtime;
    if (!useLocaleRobotStore.getState().realtime.haveTaskRunning || !taskId) return true;
    const { data } = await tasks.getTaskDetail({ taskId });
    if (!data) return true;
    const jobs = Array.isArray(data.jobList) ? data.jobList : [];
    return jobs.length > 0 && !jobs.some((job) => String(job.planId) === String(planId));
  });

/** How many tasks use the plan; 0 also when the robot doesn't tell. */
export const getPlanAffectedTaskCount = (planId: string): Promise<number> =>
  orElse(0, async () => {
    const { data }: { data: unknown } = await tasks.getPlanAffectedTaskCount([{ planId }]);
    const count = typeof data === 'object' ? (data as { data?: unknown } | null)?.data : data;
    return Number.isFinite(count) ? (count as number) : 0;
  });

/** The question before a plan is deleted that so many tasks use. */
export const buildDeletePlanConfirmMessage = (
  planName: string,
  count: number,
): { message: TextKey; params: Record<string, unknown> } =>
  count > 0
    ? { message: 't_planning_delete_confirm_with_task_count', params: { planName, count } }
    : { message: 't_planning_delete_confirm', params: { val: planName } };
