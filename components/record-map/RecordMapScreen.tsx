import { router } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { FormButton } from '@/components/form/FormButton';
import { dataOf, isAccepted, Refusal, tellFailure } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { PageFoot } from '@/components/page/PageFoot';
import { useAppCover } from '@/components/page/use-app-cover';
import { FinishButton } from '@/components/recording/FinishButton';
import { awaitMap } from '@/components/recording/map-reports';
import { RecordingPanel } from '@/components/recording/RecordingPanel';
import { whetherToDiscard } from '@/components/recording/refused-start';
import { useRecordingExit } from '@/components/recording/use-recording-exit';
import { type Addressee, addressee, command } from '@/components/robot/command';
import type { Kind } from '@/components/robot/kinds';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useInFront } from '@/components/shell/use-in-front';
import { TransportError } from '@/lib/http';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { getLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import { type SceneManager, sceneManager } from '@/src/skiav1/scene/manager';
import { showAppAlert } from '@/stores/feedback/alert';
import type { RecordMapMode } from './mode';
import { RecordingCards } from './RecordingCards';
import { isIncrementalRecordMap, RECORD_MAP, type RecordMapCommand } from './record-map';
import { useRecording } from './use-recording';

/** How long an accepted start may go unreported, in ms. */
const REPORT_TIME = 10_000;
/** Within that time the robot reports what has come of a command that went unanswered, in ms. */
const LOST_TIME = 5000;

/** A new map, or an extension of one, is recorded while the user drives the robot. */
export function RecordMapScreen({ mode }: { mode: RecordMapMode }) {
  const { t } = useAppTranslation();
  const useOverlay = getLiveOverlayStore(mode.scope);
  const robotId = mode.useRobotId();
  const recording = useRecording(mode, robotId);
  const { isSaving, isRecording, isUnknown, status, isClosed, draft, shown } = recording;
  const isExtension = isIncrementalRecordMap(shown.recordMapMethod);
  const isMerging =
    isExtension && (isRecording || (mode.mergesLater && (status === 2 || isClosed)));

  const isSetUp = useRef(false);
  const scene = mode.useScene({
    isExtension,
    isRecording,
    originMapId: shown.originMapId,
    setUp(manager: SceneManager) {
      if (!isSetUp.current) useOverlay.getState().setMapRecordingStatusSnapshot(null);
      isSetUp.current = true;
      useOverlay.setState({ showsRecording: true });
      manager.setMode('navigate');
      manager.setFilterMode('linear');
      manager.setGridVisible(false);
      manager.setAnchorVisible(false);
      manager.setRobotVisible(true);
    },
  });

  /** Presses of the start button. */
  const [starts, setStarts] = useState(0);
  const [isDetecting, setDetecting] = useState(false);
  const [hasNoPile, setNoPile] = useState(false);
  const [isAwaited, awaitReport] = useAwaited(isRecording);
  const inFront = useInFront();

  /** A finish or a cancel that went unanswered: whether it was carried out, the robot reports. */
  const [lostEnd, setLostEnd] = useState<RecordMapCommand>();

  const toRobot = () => addressee(mode.scope, robotId || undefined);
  const tell = (to: Addressee, kind: Kind, status: RecordMapCommand, named = shown) =>
    command(to, kind, (order) => mode.send(status, draft, named, to.id, order), {
      // The screen tells of a refused start itself.
      showBusinessError: status !== RECORD_MAP.start,
    });
  /** Finishes or cancels. Gives the answer if the robot agrees; else the user knows why not. */
  async function end(status: RecordMapCommand) {
    // After an unanswered finish, this may be what ends the recording: then no map is saved.
    if (status === RECORD_MAP.cancel) setLostEnd((lost) => lost && status);
    const request = tell(toRobot(), 'end', status);
    if (await isAccepted(request)) {
      setLostEnd(undefined);
      return request;
    }
    request.catch(() => {
      setLostEnd((lost) => lost ?? status);
      awaitReport(false, LOST_TIME);
    });
  }

  function expectReport(time: number) {
    recording.takeAsOwn();
    awaitReport(true, time);
  }

  const detects = shown.identifyTriangle && !isExtension;

  /** Gives why the robot refuses. */
  async function begin(to: Addressee): Promise<Refusal | undefined> {
    const mapName = isExtension ? await mode.nameExtension(shown, draft) : shown.mapName;
    if (mapName === undefined) return;
    setDetecting(detects);
    try {
      await dataOf(tell(to, 'place', RECORD_MAP.start, { ...shown, mapName }));
      if (isExtension) recording.rename(mapName);
      expectReport(REPORT_TIME);
    } catch (error) {
      if (error instanceof Refusal && !error.wasTold) {
        setNoPile(detects);
        return error;
      }
      tellFailure(error);
      // Without an answer, it may have begun.
      if (error instanceof TransportError) expectReport(LOST_TIME);
    } finally {
      setDetecting(false);
    }
  }

  const [run, isRunning] = useSingleFlight((work: () => Promise<unknown>) => work());
  const isBusy = isRunning || isAwaited;
  useAppCover(isBusy, isDetecting ? t('t_charging_pile_detecting') : undefined);

  const close = useRecordingExit({
    isBusy,
    isRecording,
    question: {
      title: 't_text_common_confirm',
      message: 't_current_unfinished_recording_exit_can_not_save',
      danger: true,
    },
    async cancel() {
      const isDone = (await run(() => end(RECORD_MAP.cancel))) !== undefined;
      if (isDone) awaitMap(mode.scope, robotId);
      return isDone;
    },
    goOut: () => router.dismissTo(mode.list),
  });

  async function start() {
    if (isBusy) return;
    const to = toRobot();
    setStarts((count) => count + 1);
    setNoPile(false);
    const refusal = await run(() => begin(to));
    // The first time, it may well just stand too far from its charging pile.
    if (!(refusal instanceof Refusal) || (detects && !hasNoPile)) return;
    if (!(await inFront())) return;
    if (!(await whetherToDiscard(refusal))) return;
    // Nobody here has begun it: by now the robot, and what it records, may be a colleague's.
    if (await run(() => isAccepted(tell(to, 'set', RECORD_MAP.cancel)))) setNoPile(false);
  }

  async function finish() {
    const isSaved = await run(async () => {
      const answer = await end(RECORD_MAP.finish);
      if (answer) await mode.afterFinish(answer.message, robotId);
      return answer !== undefined;
    });
    if (!isSaved) return;
    awaitMap(mode.scope, robotId);
    await close();
  }

  const hasEnded = lostEnd !== undefined && !isRecording && !isRunning;
  const leaveEnded = useEffectEvent(async () => {
    setLostEnd(undefined);
    if (lostEnd === RECORD_MAP.finish) await run(() => mode.afterFinish('', robotId));
    await close();
  });
  useEffect(() => {
    if (hasEnded) leaveEnded();
  }, [hasEnded]);

  const wasRecording = useRef(isRecording);
  const tellEnd = useEffectEvent(async () => {
    const isOurs = isSaving || isRunning || lostEnd !== undefined;
    if (isOurs || !(await inFront())) return;
    showAppAlert({ title: 't_tip', message: 't_recording_was_ended_elsewhere' });
  });
  useEffect(() => {
    if (wasRecording.current && !isRecording) tellEnd();
    wasRecording.current = isRecording;
  }, [isRecording]);

  return (
    <CommonPage dismissKeyboardOnPress={false}>
      {/* Else a finger that moves the map, or the joystick, leaves the page. */}
      <SwipeBack enabled={false} />
      <NavBar title={shown.mapName} titleLines={2} onBack={() => router.dismissTo(mode.list)} />
      <RecordingPanel
        scope={mode.scope}
        robotId={robotId}
        scene={scene}
        isLoading={!isBusy && (isSaving || isUnknown || mode.isGenerating(scene, status))}
        loadingText={t('t_map_is_being_generated')}
        onContainerReady={lookAtOrigin}
      >
        <RecordingCards
          key={starts}
          mode={mode}
          isRecording={isRecording}
          hasNoPile={hasNoPile}
          isMerging={isMerging}
          isMerged={isClosed}
        />
      </RecordingPanel>
      <PageFoot>
        {isRecording ? (
          <FinishButton disabled={isUnknown || (isMerging && !isClosed)} onPress={finish} />
        ) : (
          <FormButton title={t('t_begin_record')} onceSeen disabled={isSaving} onPress={start} />
        )}
      </PageFoot>
    </CommonPage>
  );
}

/** A recording begins there. */
const lookAtOrigin = () => sceneManager.followTarget({ x: 0, y: 0, angle: 0, lockRotation: false });

/** From a command until the robot reports that it records, or not, as expected; or for that time. */
function useAwaited(isRecording: boolean) {
  const [awaited, setAwaited] = useState<{ isRecording: boolean; time: number }>();
  if (awaited?.isRecording === isRecording) setAwaited(undefined);
  useEffect(() => {
    if (!awaited) return;
    const timer = setTimeout(() => setAwaited(undefined), awaited.time);
    return () => clearTimeout(timer);
  }, [awaited]);
  const awaitReport = (isRecording: boolean, time: number) => setAwaited({ isRecording, time });
  return [awaited !== undefined, awaitReport] as const;
}
