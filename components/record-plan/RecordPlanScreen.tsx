/*
 * Renders the page on which a drive of the robot is recorded as a plan, and sends the start,
 * cancel and finish commands behind its buttons. What differs between the fleet server and the
 * robot's own network comes from `mode`, while the screen holds what is known of the plan, the
 * typed spacing and whether a recording runs. A start passes through localisation first, and a
 * refused one may lead to the question whether to discard another recording. A finish gets the
 * recorded plan from `route`, stores it if the mode can, and puts the plan editor in place of this
 * page.
 */
import { router, useLocalSearchParams, useNavigation } from 'expo-router';
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { KeyboardAvoidingView } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { FormButton } from '@/components/form/FormButton';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import type { LocatingDialogHandle } from '@/components/more-functions/LocatingDialog';
import { useRobotLocalization } from '@/components/more-functions/use-robot-localization';
import { dataOf, isAccepted, Refusal, tellFailure } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { PageFoot } from '@/components/page/PageFoot';
import { Card, usePageHeight } from '@/components/recording/Cards';
import { FinishButton } from '@/components/recording/FinishButton';
import { RecordingPanel } from '@/components/recording/RecordingPanel';
import { whetherToDiscard } from '@/components/recording/refused-start';
import { useRecordingExit } from '@/components/recording/use-recording-exit';
import { type Addressee, addressee, command } from '@/components/robot/command';
import type { Kind } from '@/components/robot/kinds';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useInFront } from '@/components/shell/use-in-front';
import { designTokens } from '@/components/theme/tokens';
import { pause } from '@/lib/pause';
import { readTextParam, writeTextParam } from '@/lib/route-record';
import { useSingleFlight } from '@/lib/use-single-flight';
import { normalizeRouteParam, toSafeNumber } from '@/lib/values';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import type { RecordPlanState } from '@/src/skiav1/converters/types';
import type { SceneManager } from '@/src/skiav1/scene/manager';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppSuccessToastV2, showAppWarningToastV2 } from '@/stores/feedback/toasts';
import type { RecordPlanMode, TaughtPlan } from './mode';
import { normalizeRecordInterval, RECORD_PLAN, type RecordPlanCommand } from './record-plan';
import { SpacingField } from './SpacingField';
import { useEnd } from './use-end';

/** So long after a search the robot may take to report that it knows its place, in ms. */
const REPORT_TIME = 2500;

/**
 * These are text keys, not texts. `useRecordingExit` gets them along with the state of the
 * recording.
 */
const QUESTION = {
  title: 't_record_plan_cancel_confirm_title',
  message: 't_record_plan_cancel_confirm_message',
  cancelLabel: 't_record_plan_continue',
  confirmLabel: 't_record_plan_confirm_cancel',
  danger: true,
};

/**
 * It stands outside the component, so `useMapScene` gets the same function on every render.
 */
function setUp(manager: SceneManager) {
  manager.setMode('navigate');
  manager.setFilterMode('linear');
  manager.setGridVisible(false);
  manager.setAnchorVisible(false);
  manager.setRobotVisible(true);
  manager.setClearPlanningSelectionOnBlankTapInEdit(false);
  manager.setAllowSwitchPlanningSelectionInEdit(false);
}

/** The user drives the robot along a route, or around an area, that it is to clean from then on. */
export function RecordPlanScreen({ mode }: { mode: RecordPlanMode }) {
  const { t } = useAppTranslation();
  const robot = mode.useRobot();
  const params = useLocalSearchParams();
  // What the page knows of the plan, apart from the spacing. The initialiser runs once: if the
  // robot changes its map later, the map here stays as it is until `onFound` brings another one.
  const [settled, settle] = useState<Omit<TaughtPlan, 'interval'>>(() => ({
    mapId: normalizeRouteParam(params.mapId) || robot.mapId,
    mapName: robot.mapName,
    planId: normalizeRouteParam(params.planId) || undefined,
    planName: readTextParam(params.planName) || 't_create_plan',
    planType: toSafeNumber(normalizeRouteParam(params.planType)),
  }));
  // The text stays as the user types it and is rewritten on blur, by a successful start or by a
  // recording that is found.
  const [typed, setTyped] = useState('0.5');
  // Derived on each render, so it is a usable number even in the middle of typing: "0." counts as
  // 0 and is lifted to 0.1, "2" is lowered to 1, and a text that is no number gives 0.5.
  const interval = normalizeRecordInterval(typed);
  // The settled name may still be the key `t_create_plan`, so it is resolved here and not in the
  // state. The robot gets the resolved name.
  const plan = { ...settled, planName: resolveI18nText(settled.planName, t), interval };

  const scene = useMapScene({
    source: mode.source,
    mapId: plan.mapId,
    robotId: robot.id,
    followsFocus: mode.followsFocus,
    liveOverlay: mode.scope,
    setUp,
    load: { image: 'fresh' },
  });
  const [isRecording, setRecording] = useState(false);
  // It must keep its identity. In the robot's mode `find` depends on it, and a new function on
  // each render would run the effect that reads the recording again. A field that the report lacks
  // keeps the value known so far.
  const onFound = useCallback((state: RecordPlanState) => {
    settle((known) => ({
      mapId: state.mapId || known.mapId,
      mapName: state.mapName || known.mapName,
      planId: state.planId || known.planId,
      planName: state.planName || known.planName,
      planType: toSafeNumber(state.planType, known.planType),
    }));
    // A report without a spacing leaves the field alone; one with 0.333 shows "0.33".
    if (state.interval !== undefined) setTyped(`${normalizeRecordInterval(state.interval)}`);
    setRecording(true);
  }, []);
  const route = mode.useRoute(scene, onFound, plan.planId);

  // Without a page to go back to, the planning page of the same map takes this one's place.
  const goOut = () => {
    if (router.canGoBack()) router.back();
    else router.replace({ pathname: `${mode.path}/planning-page`, params: { mapId: plan.mapId } });
  };
  const inFront = useInFront();
  // The work is an argument, so start, discard and finish share one flight and one `isBusy`.
  const [run, isBusy] = useSingleFlight((work: () => Promise<unknown>) => work());

  // The addressee is fixed at the moment of the call. `start` holds on to it, so its command and a
  // discard after it go to the same robot, whatever is selected during the questions in between.
  const toRobot = () => addressee(mode.scope, robot.id || undefined);
  const tell = (
    to: Addressee,
    kind: Kind,
    status: RecordPlanCommand,
    plan: TaughtPlan,
    /** The screen tells of a refusal itself. */
    isQuiet = false,
  ) =>
    command(to, kind, (order) => mode.send(status, plan, to.id, order), {
      showBusinessError: !isQuiet,
    });
  // Finish and cancel of a recording that this page knows both go through `end`. The discard of an
  // unknown one uses `tell` directly.
  const [end, isEndLost] = useEnd(route, (...what) => tell(toRobot(), 'end', ...what));

  const close = useRecordingExit({
    isBusy,
    isRecording,
    question: QUESTION,
    // The request is sent once and its promise awaited where needed. With `isLeaving` the plan is
    // dropped without waiting for the answer; otherwise it is dropped after the cancel came out
    // true, so a recording that goes on keeps its plan.
    async cancel(isLeaving) {
      const request = end(RECORD_PLAN.cancel, plan, 't_record_plan_cancel_failed');
      if (isLeaving || (await request)) mode.drop?.(plan, robot.id);
      if (await request) showAppSuccessToastV2(t('t_record_plan_canceled'));
      return request;
    },
    goOut,
  });

  const navigation = useNavigation();
  // An effect event sees the plan and flags of the latest render, although the listener below is
  // added just once for a navigation object.
  const dropUnused = useEffectEvent(() => {
    // While a start is unanswered the robot may already be recording into the plan, so `isBusy`
    // protects it as well as `isRecording`.
    if (!isBusy && !isRecording) mode.drop?.(plan, robot.id);
  });
  useEffect(() => navigation.addListener('beforeRemove', () => dropUnused()), [navigation]);

  const { LocatingDialog } = mode;
  const locating = useRef<LocatingDialogHandle>(null);
  const { isLocalizing, startLocalization } = useRobotLocalization();
  // Set when a search was asked for, and used up by the next start that finds the robot still
  // without a place.
  const hasSought = useRef(false);
  // Ends without starting the recording: the user presses the button again once the robot knows
  // its place.
  async function locate(to: Addressee) {
    const question = { title: 't_record_plan_start_localization_title', danger: true };
    if (!(await confirmAppAlert({ ...question, message: mode.locateMessage }))) return;
    hasSought.current = true;
    // The ref is empty in a mode without a dialog; there the search is started directly.
    if (locating.current) locating.current.open(to);
    else await startLocalization(to);
  }

  async function start() {
    if (isLocalizing) return;
    const to = toRobot();
    // The report of a successful search may lag behind it. The first press after a search
    // therefore waits 2500 ms before it asks again; with the flag cleared, a further press asks at
    // once.
    if (hasSought.current && !mode.isLocalised()) {
      hasSought.current = false;
      await pause(REPORT_TIME);
      // The user may have gone elsewhere during the pause, and no question should then appear over
      // another page.
      if (!(await inFront())) return;
    }
    // Read afresh, since the report may have come during the pause.
    if (!mode.isLocalised()) return locate(to);
    if (!plan.mapId) return;
    const planName = plan.planName.trim();
    if (!planName) return showAppWarningToastV2(t('t_please_input_plan_name'));
    dismissKeyboard();
    const named = { ...plan, planName };
    // A refusal is handed out of `run` and dealt with after it, because `discard` starts a `run`
    // of its own.
    const refusal = await run(async () => {
      const undo = route.begin(named);
      try {
        await dataOf(tell(to, 'place', RECORD_PLAN.start, named, mode.recordsUnseen));
      } catch (error) {
        // The undo must come before `find`. In the cloud mode `find` looks at the latest route,
        // and the draft that `begin` left there, with this plan's id and status 0, would pass for
        // the robot's own report.
        undo();
        // The command may have worked although its answer failed. `find` has then called
        // `onFound`, and the page shows the recording.
        if (await route.find(named)) return;
        // Where the robot's recording can't be asked for, the command was sent quietly, so a
        // refusal not yet told is returned for `discard` to explain. Any other failure is told
        // here.
        const mayHold = mode.recordsUnseen && error instanceof Refusal && !error.wasTold;
        return mayHold ? error : tellFailure(error, 't_record_plan_start_failed');
      }
      // The field now shows what the robot was told: a typed "0.333" becomes "0.33".
      setTyped(`${interval}`);
      setRecording(true);
      showAppSuccessToastV2(t('t_record_plan_started'));
    });
    if (refusal instanceof Refusal && (await inFront())) await discard(to, refusal, named);
  }

  /** The recording that keeps the robot from another one, if the user agrees. */
  async function discard(to: Addressee, refusal: Refusal, plan: TaughtPlan) {
    // A mode without `mayBeBegun` passes undefined here.
    if (!(await whetherToDiscard(refusal, mode.mayBeBegun?.(plan.planId)))) return;
    await run(async () => {
      // Nobody here has begun it: by now the robot, and what it records, may be a colleague's.
      const request = tell(to, 'set', RECORD_PLAN.cancel, plan);
      // If the robot doesn't accept the cancel, the route and the state of the page stay as they
      // were.
      if (!(await isAccepted(request, 't_record_plan_cancel_failed'))) return;
      route.forget();
      // It may have been reported during the question.
      setRecording(false);
      showAppSuccessToastV2(t('t_record_plan_canceled'));
    });
  }

  // Three outcomes are kept apart: a plan goes to the editor, null means that the robot holds no
  // recording, and undefined leaves the page recording so that the user can try again.
  async function finish() {
    await run(async () => {
      const recorded = await route
        .finish(plan, (plan) => end(RECORD_PLAN.finish, plan, 't_record_plan_finish_failed'))
        .catch((error) => tellFailure(error, 't_record_plan_finish_failed'));
      // There is nothing left to end, so the page returns to the state before a start.
      if (recorded === null) {
        isEndLost.current = false;
        setRecording(false);
        tellFailure(null, 't_record_plan_finish_failed');
      }
      if (!recorded) return;
      // A mode without `store` counts as not stored. `handOver` gets the result, so a plan that
      // couldn't be saved still reaches the editor.
      const isStored = (await mode.store?.(recorded, robot.id)) ?? false;
      showAppSuccessToastV2(t('t_record_plan_finished_enter_edit'));
      const { mapId, planType, planName, planId } = recorded;
      await close(() => {
        // The plan is handed over before the editor opens, since the route parameters carry its
        // name and ids but not its points.
        mode.handOver(recorded, isStored);
        router.replace({
          pathname: `${mode.path}/planning-edit`,
          params: {
            mapId,
            planType,
            planName: writeTextParam(planName),
            ...(mode.scope === 'cloud' && { planId }),
            fromRecordPlan: '1',
          },
        });
      });
    });
  }

  const { isFlat } = usePageHeight();
  const pending = isLocalizing ? 't_positioning_please_wait' : 't_record_plan_pending_start';
  // A name of blanks alone gives way to the general title, and `start` refuses it.
  const title = plan.planName.trim() ? plan.planName : t('t_record_plan_title');
  return (
    <CommonPage>
      {/* Else a finger that moves the map, or the joystick, leaves the page. */}
      <SwipeBack enabled={false} />
      <NavBar title={title} titleLines={2} onBack={goOut} />
      <RecordingPanel
        scope={mode.scope}
        robotId={robot.id}
        scene={scene}
        loadingText={t('t_loading')}
      >
        <Card fill={isRecording ? designTokens.TEXT_COLOR_SUCCESS : undefined} isNews>
          {t(isRecording ? 't_record_plan_in_progress' : pending)}
          {/* The field below says it, too. */}
          {!isFlat && `\n${t('t_record_plan_point_interval')}:\u00A0${interval}`}
        </Card>
      </RecordingPanel>
      <KeyboardAvoidingView
        behavior="padding"
        // It knows its place in the page alone, which begins below the phone's status bar.
        keyboardVerticalOffset={useSafeAreaInsets().top}
      >
        <PageFoot>
          <SpacingField
            value={typed}
            readOnly={isRecording || isBusy}
            onChangeText={setTyped}
            onBlur={() => setTyped(`${interval}`)}
          />
          {isRecording ? (
            <FinishButton onPress={finish} />
          ) : (
            <FormButton
              title={t('t_begin_record')}
              onceSeen
              disabled={!route.isKnown}
              onPress={start}
            />
          )}
        </PageFoot>
      </KeyboardAvoidingView>
      {LocatingDialog && <LocatingDialog ref={locating} robotId={robot.id} />}
    </CommonPage>
  );
}
