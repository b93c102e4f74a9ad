import { router } from 'expo-router';
import { writeTextParam } from '@/lib/route-record';
import type { OpenedPlan, PlanningMode } from './mode';

/** Opens the screen where a plan is drawn, or taught by driving. */
export function openPlan({ path }: PlanningMode, mapId: string, plan: OpenedPlan) {
  const { planId, planName, planType, isToRecord, handOver } = plan;
  handOver?.();
  router.push({
    pathname: `${path}/${isToRecord ? 'record-plan' : 'planning-edit'}`,
    params: { mapId, planName: writeTextParam(planName), planType, ...(planId && { planId }) },
  });
}
