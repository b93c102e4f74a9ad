import { useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  MAP_RETOUCH_ACTION_STATUS,
  MAP_RETOUCH_PROCESS_STATUS,
  type MapRetouchConfig,
} from '@/api/map';
import { dataOf, tellFailure } from '@/components/page/answers';
import { goBackOr } from '@/components/shell/open-fresh';
import { useInFront } from '@/components/shell/use-in-front';
import { useLeaveGuard } from '@/components/shell/use-leave-guard';
import { useRobotTaken } from '@/components/shell/use-robot-taken';
import type { ApiResponse } from '@/lib/client';
import { TransportError } from '@/lib/http';
import { useSingleFlight } from '@/lib/use-single-flight';
import { i18n } from '@/locales';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import { alertFailure, tellUncertainEnd } from './failures';
import type { RetouchMode } from './mode';
import { findResult, statusOf } from './retouch-rules';

const { START, SAVE, CANCEL } = MAP_RETOUCH_ACTION_STATUS;
const { IDLE, RUNNING, COMPLETED } = MAP_RETOUCH_PROCESS_STATUS;

export interface RetouchResult {
  image: Partial<MapRetouchConfig>;
  /** When it came, in ms: the next correction may well use the same address. */
  version: number;
}

/** The backend's words, once it has agreed. */
async function accepted(request: Promise<ApiResponse> | null) {
  if (!request) throw new Error('No robot to ask');
  await dataOf(request);
  return (await request).message;
}

/** How far the correction of a map is, and what the user can do about it. */
export function useRetouch(mode: RetouchMode, mapId: string) {
  const { store } = mode;
  const send = mode.useSend();
  const inFront = useInFront();

  // From what is reported, never kept: only a result outlasts its report.
  const [result, hold] = useState<RetouchResult | null>(null);
  const held = result?.image ?? null;
  const image = store((data) => findResult(held, data, mapId));
  if (image !== held) hold(image && { image, version: Date.now() });
  const process = mode.useProcess();
  const isThisMap = store(({ mapRetouchingMapId }) => mapRetouchingMapId === mapId);
  /** Without an image of the result there is nothing to compare, but it can be kept. */
  const isDone =
    store((data) => data.mapRetouchingStatus === COMPLETED && data.refineProgress >= 100) &&
    process === COMPLETED;
  const status = statusOf(isThisMap ? process : IDLE, image !== null || (isThisMap && isDone));

  const [isOver, setOver] = useState(false);
  useEffect(() => {
    // Not before the screen goes: until then it shows what it was about.
    if (isOver) return () => store.getState().resetMapRetouchingData();
  }, [isOver, store]);

  const leave = () => goBackOr({ pathname: mode.mapPage, params: { mapId } });
  const close = async () => {
    setOver(true);
    if (await inFront()) leave();
  };
  const visit = mode.useVisit({ mapId, status, inFront, leave, close });

  const [start] = useSingleFlight(async () => {
    const request = send(mapId, START);
    if (!request) return alertFailure(null, inFront);
    const before = store.getState();
    before.resetMapRetouchingData();
    before.updateMapRetouchingData({ mapRetouchingStatus: RUNNING, mapRetouchingMapId: mapId });
    const begun = store.getState();
    try {
      await dataOf(request);
      visit.onStarted?.();
    } catch (error) {
      // Without an answer, the robot may have started.
      if (!(error instanceof TransportError) && store.getState() === begun) store.setState(before);
      alertFailure(error, inFront);
    }
  });

  const closeSaved = (message?: string) => {
    showAppSuccessToastV2(message || i18n.t('t_save_success'));
    return close();
  };
  const [wasSaveLost, setSaveLost] = useState(false);
  const [save] = useSingleFlight(async () => {
    if (!(await mode.isFree(mapId))) return;
    try {
      await closeSaved(await accepted(send(mapId, SAVE)));
    } catch (error) {
      if (error instanceof TransportError) setSaveLost(process === COMPLETED);
      alertFailure(error, inFront);
    }
  });
  // Only the answer was lost: the robot has no correction any more.
  const isSaved = wasSaveLost && process === IDLE;
  const tellSaved = useEffectEvent(() => closeSaved());
  useEffect(() => {
    if (isSaved) tellSaved();
  }, [isSaved]);

  /** Once it has gone out, an end of the correction says nothing of an earlier save. */
  async function agreed(cancellation: Promise<ApiResponse> | null) {
    setSaveLost(false);
    try {
      await accepted(cancellation);
    } catch (error) {
      // There may be nothing left to cancel.
      if (!(error instanceof TransportError)) setSaveLost(wasSaveLost);
      throw error;
    }
  }

  async function cancel() {
    const isSure = await confirmAppAlert({ title: 't_tip', message: 't_cancel_tip', danger: true });
    if (!isSure) return;
    const request = send(mapId, CANCEL);
    try {
      if (request) await agreed(request);
      else tellUncertainEnd();
      await close();
    } catch (error) {
      tellFailure(error, 't_common_try_again_later');
    }
  }

  const isTaken = useRobotTaken();
  const wasUnheard = useRef(false);
  const [isLeaving, setLeaving] = useState(false);
  async function mayLeave() {
    if (isTaken.current) return true;
    const question = { title: 't_tip', message: visit.question, danger: true };
    if (!(await confirmAppAlert(question))) return false;
    const cancelled = agreed(send(mapId, CANCEL));
    if (wasUnheard.current) {
      // Out of reach: nobody is locked in.
      cancelled.catch(() => {});
      tellUncertainEnd();
      return inFront();
    }
    setLeaving(true);
    try {
      await cancelled;
      if (!visit.onCancelled()) return false;
      setOver(true);
    } catch (error) {
      wasUnheard.current = true;
      if (!visit.onCancelFailed(error)) return false;
    } finally {
      setLeaving(false);
    }
    return inFront();
  }
  useLeaveGuard(visit.asksFirst && !isOver, mayLeave);

  const isBusy = isLeaving || (visit.isStarting === true && status === 'idle');
  const { otherMap } = visit;
  return { status, result, isBusy, otherMap, start, save, cancel, leave };
}
