import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import {
  type CloudMapRecord,
  getAvailableMapsApi,
  getRetouchedMapApi,
  MAP_RETOUCH_PROCESS_STATUS,
} from '@/api/map';
import { Realtime_WS } from '@/api/realtime';
import {
  dataOf,
  listOf,
  needsNoWord,
  Refusal,
  reasonOf,
  tellFailure,
} from '@/components/page/answers';
import { useLoad } from '@/components/page/use-load';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { logFailure } from '@/lib/log';
import { isCanceledRequest, useRequestCancel } from '@/lib/request-cancel';
import { wordsOf } from '@/lib/values';
import { useRobotStore } from '@/stores';
import { showAppAlert } from '@/stores/feedback/alert';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { addressOf, type MapRetouchingData, useCloudMapRetouchStore } from '@/stores/retouch-store';
import { alertFailure } from './failures';
import type { RetouchMode, Visit } from './mode';

const { IDLE, RUNNING, COMPLETED } = MAP_RETOUCH_PROCESS_STATUS;

const note = (error: unknown) => {
  if (!isCanceledRequest(error)) logFailure('[map-retouch]', error);
};

/** Of whatever map the robot corrects. */
export const processOf = ({ robotInfo }: ReturnType<typeof useRobotStore.getState>) =>
  robotInfo?.mapRetouchingStatus ?? IDLE;

const lacksImage = ({ retouchedMapConfig }: MapRetouchingData) => !addressOf(retouchedMapConfig);

/** Some servers have no image of it: the user can keep the correction all the same. */
const lacksResult = () =>
  processOf(useRobotStore.getState()) === COMPLETED &&
  useCloudMapRetouchStore.getState().mapRetouchingStatus !== COMPLETED;

/**
 * The fleet server reports how far the robot is, but gives the result only when it is asked, and
 * tells when the correction has ended.
 */
export function useServerVisit({
  mapId,
  status,
  inFront,
  leave,
  close,
}: Visit): ReturnType<RetouchMode['useVisit']> {
  const process = useRobotStore(processOf);
  const [isBound, setBound] = useState(process === RUNNING || process === COMPLETED);
  /** The user has started this correction, or said that it goes on. */
  const [isOurs, setOurs] = useState(!!useLocalSearchParams().isMine);
  /** The record that was there when the server agreed to start: the next one will tell of it. */
  const [startedWith, setStartedWith] = useState<object | null>();
  const isStarting = useRobotStore(({ robotInfo }) => robotInfo === startedWith);
  const { getRequestSignal } = useRequestCancel();

  /** The map that the server has named in this visit: the store may know one of an earlier visit. */
  const [namedId, setNamedId] = useState('');
  const isOther = namedId !== '' && namedId !== mapId && process !== IDLE;
  const robotId = useFirstRobotId();
  const maps = useLoad(isOther ? () => listOf(getAvailableMapsApi({ robotId })) : null, [namedId]);
  const other = maps.data?.find(({ id }) => String(id) === namedId);
  const nameOther = () => (maps.state === 'loading' ? '' : other?.name || namedId);
  // Whoever goes on with it does so with that map.
  const openOther = useEffectEvent(async (map: CloudMapRecord) => {
    if (!isOurs || !(await inFront())) return;
    router.setParams({ isMine: 'true' });
    useRobotStore.getState().SET_BASE_INFO(map);
  });
  useEffect(() => {
    if (other) openOther(other);
  }, [other]);

  async function load() {
    const robotId = useRobotStore.getState().robotInfo?.id;
    if (!robotId) return;
    const answer = await dataOf(getRetouchedMapApi({ robotId }, getRequestSignal()));
    const { originalMapConfig, retouchedMapConfig } = answer ?? {};
    const namedId = wordsOf(answer?.mapId);
    setNamedId(namedId);
    const { updateMapRetouchingData, ...known } = useCloudMapRetouchStore.getState();
    // One that was started in this visit is known without a name.
    const startedId = known.mapRetouchingStatus === IDLE ? '' : known.mapRetouchingMapId;
    const mapId = namedId || startedId;
    const isDone = processOf(useRobotStore.getState()) === COMPLETED;
    if (mapId && (retouchedMapConfig || isDone)) {
      updateMapRetouchingData({
        mapRetouchingStatus: COMPLETED,
        mapRetouchingMapId: mapId,
        originalMapConfig: originalMapConfig ?? {},
        retouchedMapConfig: retouchedMapConfig ?? {},
        refineProgress: 100,
      });
    } else if (mapId) updateMapRetouchingData({ mapRetouchingMapId: mapId });
  }

  async function loadResult() {
    try {
      await load();
      offerResult();
    } catch (error) {
      note(error);
      if (!needsNoWord(error)) offerResult(reasonOf(error));
    }
  }

  function goOn() {
    setOurs(true);
    return loadResult();
  }

  /** Unless it has come. Only a press counts: an alert may also go by itself. */
  async function offerResult(message?: string) {
    if (!(await inFront()) || !lacksResult()) return;
    showAppAlert({
      title: 't_there_is_unfinished_map_update_continue_to_update_the_map',
      message,
      actions: [
        { key: 'cancel', label: 't_text_common_cancel', variant: 'neutral', onPress: leave },
        { key: 'go-on', label: 't_text_common_confirm', variant: 'danger', onPress: goOn },
      ],
    });
  }

  const open = useEffectEvent(() => {
    if (process === RUNNING) load().catch(note);
  });
  useEffect(() => {
    open();
    const { updateMapRetouchingData } = useCloudMapRetouchStore.getState();
    // A result that was left may have been rejected since. The server has it, if not.
    return () =>
      updateMapRetouchingData({
        mapRetouchingStatus: IDLE,
        originalMapConfig: {},
        retouchedMapConfig: {},
        refineProgress: 0,
      });
  }, []);

  const isDue = useCloudMapRetouchStore(lacksImage) && process === COMPLETED;
  const complete = useEffectEvent(() => {
    if (isOther) return;
    if (isOurs) loadResult();
    else offerResult();
  });
  useEffect(() => {
    if (isDue) complete();
  }, [isDue]);

  const end = useEffectEvent(({ robotId, content }: { robotId?: string; content?: string }) => {
    const robot = useRobotStore.getState().robotInfo;
    if (robot && robotId && robotId !== robot.id && robotId !== robot.sn) return;
    close();
    if (content) showAppInfoToastV2(content);
  });
  useEffect(
    () => Realtime_WS.on('mapRetouchingResult', (event: Parameters<typeof end>[0]) => end(event)),
    [],
  );

  return {
    asksFirst: !isOther && (isBound || status === 'editing'),
    question: 't_cancel_tip',
    // The server will tell when the correction has ended.
    onCancelled() {
      setBound(false);
      return false;
    },
    onCancelFailed(error) {
      // At the end of the session, the user reads of that here.
      const goes = error instanceof Refusal && !error.wasTold;
      if (goes) tellFailure(error, 't_map_retouch_page_exited');
      else alertFailure(error, inFront);
      return goes;
    },
    onStarted() {
      setBound(true);
      setOurs(true);
      setStartedWith(useRobotStore.getState().robotInfo);
    },
    isStarting,
    otherMap: isOther ? nameOther() : undefined,
  };
}
