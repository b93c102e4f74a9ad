/*
 * Implements the recording mode for a robot on its own network, which can be asked for the
 * recording it holds. The hook reads it once the page is set up and whenever the channel opens
 * again, and passes a running one to the screen and the map. Finishing reads the route before the
 * recording is ended, and keeps a copy in case the answer to the end command is lost. The
 * resulting plan isn't stored here but left in the planning store for the editor.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { controlRecordPlan, getRecordPlan } from '@/api-locale/map';
import { robotMaps } from '@/components/map-scene/map-sources';
import { dataOf } from '@/components/page/answers';
import { links } from '@/components/robot/links';
import { logFailure } from '@/lib/log';
import { toSafeNumber } from '@/lib/values';
import { robotPlanConverters } from '@/src/skiav1/converters/plans';
import { robotPointConverters } from '@/src/skiav1/converters/points';
import type { RecordPlanState } from '@/src/skiav1/converters/types';
import { usePlanningStore } from '@/src/skiav1/scene/stores';
import { useLocaleRobotStore } from '@/stores/locale';
import type { RecordPlanMode } from './mode';
import {
  buildRecordPlanPayload,
  createPlanningDraftFromRecordPlan,
  isRecordPlanRecording,
  readRecordPlanState,
} from './record-plan';
import { newPlanId, useDrawnRoute } from './use-drawn-route';

/**
 * Kept outside the hook, since `show` and through it `find` depend on this object's identity.
 */
const CONVERTERS = { plans: robotPlanConverters, points: robotPointConverters };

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
    mapId: useLocaleRobotStore(({ baseInfo }) => baseInfo.robotMapId),
    mapName: useLocaleRobotStore(({ baseInfo }) => baseInfo.robotMapName),
  }),
  isLocalised: () => useLocaleRobotStore.getState().realtime.localization,
  locateMessage: 't_record_plan_start_localization_message',
  recordsUnseen: false,
  // The robot id isn't needed: the payload is built from the plan and the status alone.
  send: (status, plan, _, order) => controlRecordPlan(buildRecordPlanPayload(plan, status), order),
  useRoute(scene, onFound) {
    const { show, begin } = useDrawnRoute(scene, CONVERTERS);
    const [isKnown, setKnown] = useState(false);
    /** What the last finish found: if its answer was lost, the robot may have it no more. */
    const kept = useRef<RecordPlanState>(undefined);

    // `isWanted` is asked after the read, so an answer that has been overtaken changes neither the
    // screen nor the map.
    const find = useCallback(
      async (isWanted = (): boolean => true) => {
        try {
          const state = await readRoute();
          if (!state || !isRecordPlanRecording(state) || !isWanted()) return false;
          onFound(state);
          show(state);
          return true;
        } catch (error) {
          // A failed read counts as nothing found. It is logged and not thrown, so callers of
          // `find` need no handling of their own.
          logFailure('[record-plan] no state of the recording:', error);
          return false;
        }
      },
      [show, onFound],
    );
    // Once a set-up, and after each gap in the connection: frames went past the scene.
    useEffect(() => {
      // Numbers the reads so that the latest one wins. If the channel opens while read 1 is under
      // way, read 2 starts, and the answer to 1 finds 1 against 2 and is ignored.
      let newest = 0;
      const look = () => {
        const own = ++newest;
        // Known after a failed read too; otherwise the start button would stay disabled.
        find(() => own === newest).finally(() => setKnown(true));
      };
      look();
      const stopListening = links.locale.channel.on('open', look);
      return () => {
        // Makes a read that is still under way outdated, so it can't report to a screen that has
        // gone.
        newest++;
        stopListening();
      };
    }, [find]);

    return {
      isKnown,
      begin,
      // Wrapped, because the screen passes a plan, which `find` would take for `isWanted`.
      find: () => find(),
      async finish(plan, end) {
        // If this read fails, the error goes to the caller before any command is sent, and the
        // recording goes on.
        const held = await readRoute();
        const route = held ?? kept.current;
        // Neither the robot nor an earlier attempt has a route.
        if (!route) return null;
        // Kept before the end command. If that takes effect but its answer is lost, the next
        // attempt finds nothing on the robot and still has the route.
        kept.current = route;
        // What the robot reports comes first, and the page's values fill the gaps.
        const recorded = {
          interval: plan.interval,
          mapId: route.mapId || plan.mapId,
          mapName: route.mapName || plan.mapName,
          planId: route.planId || plan.planId,
          planName: route.planName || plan.planName,
          planType: toSafeNumber(route.planType, plan.planType),
        };
        // When the route comes from the kept copy, the robot holds no recording, so there is
        // nothing to end.
        if (held && !(await end(recorded))) return;
        // The editor is to create it.
        const draft = { ...route, ...recorded, planId: '' };
        return createPlanningDraftFromRecordPlan(draft, newPlanId());
      },
      // An answer without a recording counts as over, but a failed read gives undefined, since it
      // proves nothing.
      isOver: () =>
        readRoute().then(
          (state) => !isRecordPlanRecording(state),
          () => undefined,
        ),
      forget: () => show(undefined),
    };
  },
  // Releases the graphic that `draw` marked as the one being recorded.
  handOver: (recordPlanDraft) =>
    usePlanningStore.setState({ recordPlanDraft, recordPlanGraphicId: null }),
};
