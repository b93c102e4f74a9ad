import { useEffect, useRef, useState } from 'react';
import { controlRecordPlan, getRecordPlan } from '@/api-locale/map';
import { robotMaps } from '@/components/map-scene/map-sources';
import { dataOf, isAccepted, tellFailure } from '@/components/page/answers';
import { logFailure } from '@/lib/log';
import { toSafeNumber } from '@/lib/values';
import { robotPlanConverters } from '@/src/skiav1/converters/plans';
import { robotPointConverters } from '@/src/skiav1/converters/points';
import { usePlanningStore } from '@/src/skiav1/scene/stores';
import { useRobotStore } from '@/stores/locale';
import type { RecordPlanMode } from './mode';
import {
  buildRecordPlanPayload,
  createPlanningDraftFromRecordPlan,
  isRecordPlanRecording,
  RECORD_PLAN,
  readRecordPlanState,
} from './record-plan';
import { newPlanId, useDrawnRoute } from './use-drawn-route';

const CONVERTERS = { plans: robotPlanConverters, points: robotPointConverters };

const send: RecordPlanMode['send'] = (status, plan) =>
  controlRecordPlan(buildRecordPlanPayload(plan, status));

/** What the robot records; undefined when it says that there is nothing. */
const readRoute = async () => readRecordPlanState(await dataOf(getRecordPlan()));

/** The robot holds the route, and tells of one new point at a time. */
export const robotRecordPlan: RecordPlanMode = {
  scope: 'locale',
  source: robotMaps,
  followsFocus: false,
  path: '/pages-locale',
  useRobot: () => ({
    id: '',
    mapId: useRobotStore(({ baseInfo }) => baseInfo.robotMapId),
    mapName: useRobotStore(({ baseInfo }) => baseInfo.robotMapName),
    isLocalised: useRobotStore(({ realtime }) => realtime.localization),
  }),
  locateMessage: 't_record_plan_start_localization_message',
  send,
  useRoute(scene, onFound) {
    const { show, begin } = useDrawnRoute(scene, CONVERTERS);
    const [isKnown, setKnown] = useState(false);
    const found = useRef(onFound);
    useEffect(() => {
      found.current = onFound;
    });

    // Once a set-up: another screen may have taken the scene, and frames went past it.
    useEffect(() => {
      let isOver = false;
      readRoute()
        .then((state) => {
          if (isOver || !state || !isRecordPlanRecording(state)) return;
          found.current(state);
          show(state);
        })
        .catch((error) => logFailure('[record-plan] 获取录制规划状态失败', error))
        .finally(() => setKnown(true));
      return () => {
        isOver = true;
      };
    }, [show]);

    return {
      isKnown,
      begin,
      async finish(plan) {
        try {
          const route = await readRoute();
          if (!route) return;
          const recorded = {
            interval: plan.interval,
            mapId: route.mapId || plan.mapId,
            planId: route.planId || plan.planId,
            planName: route.planName || plan.planName,
            planType: toSafeNumber(route.planType, plan.planType),
          };
          const request = controlRecordPlan(buildRecordPlanPayload(recorded, RECORD_PLAN.finish));
          if (!(await isAccepted(request, 't_record_plan_finish_failed'))) return;
          const mapName = route.mapName || plan.mapName;
          // The editor is to create it.
          const draft = { ...route, ...recorded, mapName, planId: '' };
          return createPlanningDraftFromRecordPlan(draft, newPlanId());
        } catch (error) {
          tellFailure(error, 't_record_plan_finish_failed');
        }
      },
    };
  },
  handOver: (recordPlanDraft) =>
    usePlanningStore.setState({ recordPlanDraft, recordPlanGraphicId: null }),
};
