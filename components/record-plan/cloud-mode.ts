import { useEffect } from 'react';
import { controlRecordPlanApi, deviceMapinitApi } from '@/api/device';
import { type CloudSocketEnvelope, Realtime_WS } from '@/api/realtime';
import { cloudMaps } from '@/components/map-scene/map-sources';
import { isAccepted } from '@/components/page/answers';
import { cloudPlanConverters } from '@/src/skiav1/converters/plans';
import { cloudPointConverters } from '@/src/skiav1/converters/points';
import { useRobotStore, useUserStore } from '@/stores';
import { useEditPlanStore } from '@/stores/edit-plan-store';
import { useFirstRobotId } from '@/stores/robot-store';
import type { RecordPlanMode } from './mode';
import { createCloudPlanningDraft, RECORD_PLAN, readRecordPlanState } from './record-plan';
import { newPlanId, useDrawnRoute } from './use-drawn-route';

const identity = () => useUserStore.getState().getOpenidAndToken();
const CONVERTERS = { plans: cloudPlanConverters, points: cloudPointConverters };

const send: RecordPlanMode['send'] = (status, { planId, interval }, robotId) =>
  controlRecordPlanApi({ ...identity(), robotId, ...(planId && { id: planId }), interval, status });

/** The server holds the plan already, and each frame brings the whole route. */
export const cloudRecordPlan: RecordPlanMode = {
  scope: 'cloud',
  source: cloudMaps,
  followsFocus: true,
  path: '/map-page',
  useRobot: () => ({
    id: useFirstRobotId(),
    mapId: useRobotStore(({ robotMapId }) => robotMapId),
    mapName: useRobotStore(({ robotMapName }) => robotMapName),
    isLocalised: useRobotStore(({ robotInfo }) => robotInfo?.location === true),
  }),
  locateMessage: 't_unable_create',
  relocalise: (id) => deviceMapinitApi({ ...identity(), id, type: 1, status: 1 }),
  send,
  useRoute(scene) {
    const { latest, show, begin } = useDrawnRoute(scene, CONVERTERS);
    useEffect(
      () =>
        Realtime_WS.on('planrecord', ({ msg }: CloudSocketEnvelope) => {
          const state = readRecordPlanState(msg);
          if (state) show(state);
        }),
      [show],
    );
    return {
      isKnown: true,
      begin,
      async finish(plan, robotId) {
        const request = send(RECORD_PLAN.finish, plan, robotId);
        if (!(await isAccepted(request, 't_record_plan_finish_failed'))) return;
        const { planDesc, ...route } = latest.current ?? {};
        const named = { ...route, ...plan, planDesc: planDesc || '' };
        return createCloudPlanningDraft(named, newPlanId());
      },
    };
  },
  handOver: (plan) => useEditPlanStore.getState().setRecordPlanDraft(plan),
};
