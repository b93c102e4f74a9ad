import { router, Stack, useLocalSearchParams } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useShallow } from 'zustand/react/shallow';
import { FormButton } from '@/components/form/FormButton';
import { isAccepted, tellFailure } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { useAppCover } from '@/components/page/use-app-cover';
import { RecordingPanel } from '@/components/recording/RecordingPanel';
import { useRecordingExit } from '@/components/recording/use-recording-exit';
import { useInFront } from '@/components/shell/use-in-front';
import { designTokens } from '@/components/theme/tokens';
import { useSingleFlight } from '@/lib/use-single-flight';
import { normalizeRouteParam } from '@/lib/values';
import { resolveI18nText, useAppTranslation } from '@/locales';
import {
  getLiveOverlayStore,
  type MapRecordingStatusSnapshot,
} from '@/src/skiav1/scene/live-overlay-store';
import { type SceneManager, sceneManager } from '@/src/skiav1/scene/manager';
import { confirmAppAlert } from '@/stores/feedback/alert';
import type { RecordMapMode } from './mode';
import { RecordingCards } from './RecordingCards';
import {
  createRecordMapDraft,
  isIncrementalRecordMap,
  RECORD_MAP,
  resolveIdentifyTriangle,
} from './record-map';

/** How long an accepted start may go unreported, in ms. */
const REPORT_TIME = 10_000;

/** A new map, or an extension of one, is recorded while the user drives the robot. */
export function RecordMapScreen({ mode }: { mode: RecordMapMode }) {
  const { t } = useAppTranslation();
  const useOverlay = getLiveOverlayStore(mode.scope);
  // The scene's set-up empties what the last screen has settled.
  const [draft, setDraft] = useState(() =>
    createRecordMapDraft(useOverlay.getState().mapRecordingStatusSnapshot),
  );
  // Without its time, which each frame changes.
  const reported = useOverlay(
    useShallow(({ mapRecordingStatusSnapshot }) => {
      const { updatedAt: _, ...reported } = mapRecordingStatusSnapshot ?? { updatedAt: 0 };
      return reported as Partial<MapRecordingStatusSnapshot>;
    }),
  );
  const { mapRecordingStatus: status, closedLoopStatus: isClosed = false } = reported;
  const param = normalizeRouteParam(useLocalSearchParams<{ originMapId?: string }>().originMapId);
  const shown = {
    mapName: resolveI18nText(reported.mapName || draft.mapName, t),
    floorNum: reported.floorNum ?? draft.floorNum,
    recordMapMethod: reported.recordMapMethod ?? draft.recordMapMethod,
    identifyTriangle:
      reported.identifyTriangle == null
        ? draft.identifyTriangle
        : resolveIdentifyTriangle(reported),
    withDefaultPlan: reported.withDefaultPlan ?? draft.withDefaultPlan,
    originMapId: mode.useOriginMapId(param),
  };
  const robotId = mode.useRobotId();
  const isRecording = mode.useIsRecording(status);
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

  const send = (command: 0 | 1 | 2, isQuiet?: boolean) =>
    mode.send(command, draft, shown, robotId, isQuiet);
  const cancel = () => isAccepted(send(RECORD_MAP.cancel));

  async function startNew() {
    setNoPile(false);
    setDetecting(shown.identifyTriangle);
    const answer = send(RECORD_MAP.start);
    const accepted = await isAccepted(answer);
    setDetecting(false);
    if (accepted) return awaitReport();
    // Without an answer nobody knows of the charging pile.
    const isRefused = await answer.then(
      () => true,
      () => false,
    );
    setNoPile(isRefused && shown.identifyTriangle);
  }

  async function startExtension() {
    const mapName = await mode.nameExtension(shown, draft, robotId);
    if (mapName === undefined) return;
    const named = { ...shown, mapName };
    try {
      const answer = await mode.send(RECORD_MAP.start, draft, named, robotId, true);
      if (answer.code === 200) {
        setDraft((settled) => ({ ...settled, mapName }));
        return awaitReport();
      }
      if (mode.endsSession(answer.code)) return;
      return answer.message || t('t_current_unfinished_recording_exit_can_not_save');
    } catch (error) {
      tellFailure(error);
    }
  }

  const [run, isRunning] = useSingleFlight((command: () => Promise<unknown>) => command());
  const isBusy = isRunning || isAwaited;
  useAppCover(isBusy);

  const close = useRecordingExit({
    isBusy,
    isRecording,
    question: {
      title: 't_text_common_confirm',
      message: 't_current_unfinished_recording_exit_can_not_save',
      danger: true,
    },
    cancel,
    goOut: () => router.dismissTo(mode.list),
  });

  async function start() {
    if (isBusy) return;
    setStarts((count) => count + 1);
    const problem = await run(isExtension ? startExtension : startNew);
    if (typeof problem !== 'string' || !(await inFront())) return;
    const discards = await confirmAppAlert({ title: 't_text_common_confirm', message: problem });
    if (discards) await run(cancel);
  }

  async function finish() {
    const isSaved = await run(async () => {
      const answer = send(RECORD_MAP.finish);
      if (!(await isAccepted(answer))) return false;
      await mode.afterFinish(await answer, robotId);
      return true;
    });
    if (isSaved) await close();
  }

  return (
    <CommonPage dismissKeyboardOnPress={false}>
      {/* Else a finger that moves the map, or the joystick, leaves the page. */}
      <Stack.Screen options={{ gestureEnabled: false }} />
      <NavBar title={shown.mapName} titleLines={1} onBack={() => router.dismissTo(mode.list)} />
      <RecordingPanel
        scope={mode.scope}
        robotId={robotId}
        scene={scene}
        isLoading={isDetecting || mode.isGenerating(scene, status)}
        loadingText={t(isDetecting ? 't_charging_pile_detecting' : 't_map_is_being_generated')}
        onContainerReady={lookAtOrigin}
      >
        <RecordingCards
          key={starts}
          mode={mode}
          draft={draft}
          isRecording={isRecording}
          hasNoPile={hasNoPile}
          isMerging={isMerging}
          isMerged={isClosed}
        />
      </RecordingPanel>
      <View style={styles.footer}>
        {isRecording ? (
          <FormButton
            key="finish"
            title={t('t_finish_recording')}
            fill={
              isMerging && !isClosed
                ? designTokens.TEXT_COLOR_MUTED
                : designTokens.TEXT_COLOR_SUCCESS
            }
            disabled={isMerging && !isClosed}
            onPress={finish}
          />
        ) : (
          <FormButton key="start" title={t('t_begin_record')} onPress={start} />
        )}
      </View>
    </CommonPage>
  );
}

/** A recording begins there. */
const lookAtOrigin = () => sceneManager.followTarget({ x: 0, y: 0, angle: 0, lockRotation: false });

/** From an accepted start until the robot reports that it records. */
function useAwaited(isRecording: boolean) {
  const [isAwaited, setAwaited] = useState(false);
  if (isAwaited && isRecording) setAwaited(false);
  useEffect(() => {
    if (!isAwaited) return;
    const timer = setTimeout(() => setAwaited(false), REPORT_TIME);
    return () => clearTimeout(timer);
  }, [isAwaited]);
  return [isAwaited, useCallback(() => setAwaited(true), [])] as const;
}

const styles = StyleSheet.create({ footer: { paddingHorizontal: 16, paddingVertical: 12 } });
