/*
 * Implements the recording mode for robots that are reached through the fleet server. Commands go
 * out as API calls, while the route comes back in `planrecord` frames, which `show` draws and
 * keeps as the latest one. Since the recording can't be asked for, finding one means waiting for a
 * frame with the sought plan id, and finishing means waiting until the frames bring no more
 * points. The edit store tells which plan was made just for this recording.
 */
import { useCallback, useEffect, useRef } from 'react';
import { controlRecordPlanApi } from '@/api/device';
import { removePlanApi } from '@/api/map';
import { type CloudSocketEnvelope, Realtime_WS } from '@/api/realtime';
import { cloudMaps } from '@/components/map-scene/map-sources';
import { LocatingDialog } from '@/components/more-functions/LocatingDialog';
import { isAccepted } from '@/components/page/answers';
import { saveCloudPlan } from '@/components/plans/cloud-plans';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { pause } from '@/lib/pause';
import { cloudPlanConverters } from '@/src/skiav1/converters/plans';
import { cloudPointConverters } from '@/src/skiav1/converters/points';
import type { RecordPlanState } from '@/src/skiav1/converters/types';
import { isAreaPlanType } from '@/src/skiav1/graphics/plan-types';
import { fewestVertices } from '@/src/skiav1/graphics/plans';
import { useRobotStore } from '@/stores';
import { useEditPlanStore } from '@/stores/edit-plan-store';
import type { RecordPlanMode } from './mode';
import {
  createCloudPlanningDraft,
  isRecordPlanRecording,
  readRecordPlanState,
} from './record-plan';
import { newPlanId, useDrawnRoute } from './use-drawn-route';

/** The list of plans waits for it, in ms. */
const DROP_TIME = 5000;
/** The last points may come so long after the answer to "Finish", or after those before them, in ms. */
const LAST_POINTS = 1000;
/**
 * One object for the module's lifetime: `show` depends on it, and a new one per render would draw
 * the route again each time.
 */
const CONVERTERS = { plans: cloudPlanConverters, points: cloudPointConverters };

/** Made on the way to the recording. */
const isNew = (planId?: string) => useEditPlanStore.getState().toRecordId === planId;

const countPoints = (route?: RecordPlanState) => route?.points?.length ?? 0;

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
  }),
  // Strictly true, so missing robot information counts as not localised.
  isLocalised: () => useRobotStore.getState().robotInfo?.location === true,
  locateMessage: 't_unable_create',
  LocatingDialog,
  recordsUnseen: true,
  // A missing plan id is left out of the request.
  send: (status, { planId: id, interval }, robotId, order) =>
    controlRecordPlanApi({ robotId, ...(id && { id }), interval, status }, order),
  useRoute(scene, onFound, planId) {
    const { latest, show, begin } = useDrawnRoute(scene, CONVERTERS);
    /** Frames about this plan tell that the robot is at it: since an earlier visit, or a failed start. */
    const soughtId = useRef(planId);
    // Takes up a recording once: the sought id is cleared before `onFound`, so later frames of the
    // same plan are drawn without reporting it again.
    const take = useCallback(
      (state: RecordPlanState | undefined) => {
        const isSought = soughtId.current && state?.planId === soughtId.current;
        if (!isSought || !isRecordPlanRecording(state)) return false;
        soughtId.current = undefined;
        onFound(state);
        return true;
      },
      [onFound],
    );
    useEffect(
      () =>
        Realtime_WS.on('planrecord', ({ msg }: CloudSocketEnvelope) => {
          const state = readRecordPlanState(msg);
          if (!state) return;
          // Shown first, because this also stores the frame as the latest route, which `find` and
          // `finish` read.
          show(state);
          take(state);
        }),
      [show, take],
    );
    return {
      isKnown: true,
      begin,
      // A false result isn't final. The id remains sought, so a frame that comes later still calls
      // `onFound`.
      async find({ planId }) {
        soughtId.current = planId;
        return take(latest.current);
      },
      async finish(plan, end) {
        if (!(await end(plan))) return;
        let route: RecordPlanState | undefined;
        // Goes on while points arrive. With 40 points before a pause and 43 after it, it waits
        // another second; at 43 and 43 it ends. No route at all counts as 0 points and ends after
        // one pause.
        do {
          route = latest.current;
          await pause(LAST_POINTS);
        } while (countPoints(latest.current) > countPoints(route));
        // The plan is spread last, so the name and ids known to the page win over those in the
        // frame.
        const named = { ...route, ...plan, planDesc: route?.planDesc || '' };
        return createCloudPlanningDraft(named, newPlanId());
      },
      isOver: async () => undefined,
      // The sought id goes as well, or a late frame could report the discarded recording as found.
      forget() {
        soughtId.current = undefined;
        show(undefined);
      },
    };
  },
  mayBeBegun: (planId) => !isNew(planId),
  drop({ planId: id }, robotId) {
    // A plan that existed before this visit stays. The id is checked first, since `isNew` merely
    // compares and could match two undefined values.
    if (!id || !isNew(id)) return;
    const quietly = { silent: true, timeout: DROP_TIME };
    removePlanApi({ id, robotId }, quietly).catch(() => {});
  },
  // With fewer points than the plan's kind of shape needs, nothing is sent and the result is
  // false.
  store: async ({ planId, planType, points }, robotId) =>
    points.length >= fewestVertices(isAreaPlanType(planType)) &&
    isAccepted(saveCloudPlan({ planId, robotId }, points, [])),
  // An unsaved plan goes in as a new one, a saved one as the draft of a recording.
  handOver(plan, isStored) {
    const { setRecordPlanDraft, setNewPlan } = useEditPlanStore.getState();
    if (isStored) setRecordPlanDraft(plan);
    else setNewPlan(plan);
  },
};
