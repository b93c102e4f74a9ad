/*
 * Lets the user build a queue of cleaning jobs from the plans of one map at a time and put them in
 * order. A single edit state holds the queue, the chosen map and the selection, and user actions
 * change it through `change`, with the functions of queue-edits giving the next state. The chosen
 * map decides which plans are loaded; plans, queue and selection then feed both the map scene and
 * the list of the open tab. Pressing the finish button hands over the newest queue together with
 * the one first opened, and leaving a queue without an id stores it as a draft.
 */
import {
  useCallback,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import {
  KeyboardAvoidingView,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { CleanParameter } from '@/api/task';
import { MapPanel } from '@/components/map-scene/MapPanel';
import { listOf } from '@/components/page/answers';
import { BarButton } from '@/components/page/BarButton';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { useTextScale } from '@/components/theme/letters';
import { SegmentedButtons } from '@/components/widgets/SegmentedButtons';
import { textOf, wordsOf } from '@/lib/values';
import { resolveI18nText, useAppTranslation } from '@/locales';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { confirmAppAlert } from '@/stores/feedback/alert';
import type { QueueMode, QueueRobot } from './mode';
import { QueueMapSheet } from './QueueMapSheet';
import { type JobActions, QueueOrderList } from './QueueOrderList';
import { QueueParameterSheet } from './QueueParameterSheet';
import { type PlanActions, QueuePlanList } from './QueuePlanList';
import {
  addPlan,
  chooseMap,
  moveJob,
  pressJob,
  type QueueEdit,
  repeatJob,
  selectedPlanOf,
  selectNothing,
  selectPlan,
  setUpJob,
} from './queue-edits';
import {
  buildTaskQueueSavePayload,
  queueTaskOf,
  readLeftQueue,
  readPlans,
  readQueue,
  resolveCurrentMapName,
} from './queue-jobs';
import { takeOpenRepetition } from './RepetitionStepper';
import { useFinish } from './use-finish';
import { useQueueScene } from './use-queue-scene';
import { type LoadedQueue, useRetry } from './use-queue-task';

/**
 * One shared array, since a new `[]` at each render would look like changed plans to memoized
 * children and hooks.
 */
const NO_PLANS: PlanningDto[] = [];

/** Of a job, until the user confirms them. They stay while their sheet slides out. */
interface OpenParameters {
  isOpen: boolean;
  title: string;
  form: CleanParameter;
}

const BAR_HEIGHT = 56;
const MAP_HEIGHT = 320;
/** Of the map, and of the lists below it: there a whole row has room. */
const LEAST_HEIGHT = 150;

type Actions = JobActions & PlanActions & { move: (from: number, to: number) => void };

interface QueueEditorProps {
  mode: QueueMode;
  robot: QueueRobot;
  loaded: LoadedQueue;
  routeId: string;
}

export function QueueEditor({ mode, robot, loaded, routeId }: QueueEditorProps) {
  const { t } = useAppTranslation();
  const { record, maps, maxSpeed } = loaded;
  // Stays "" for a new queue. For a stored one the record's trimmed id wins, and a blank one falls
  // back to `routeId`.
  const storedId = routeId && (textOf(record.taskId).trim() || routeId);
  const { finish, isBusy, taskId } = useFinish(mode, robot, loaded, storedId);
  const task = useMemo(() => queueTaskOf(record, taskId, maxSpeed), [record, taskId, maxSpeed]);

  // Runs once, for the first state. Only a new queue takes up a draft that was left; one opened by
  // its id is read from its record.
  const [edit, change] = useEdit(() => {
    const { leftTask } = mode.drafts.getState();
    const queue =
      !routeId && leftTask
        ? readLeftQueue(leftTask, task, mode.spelling)
        : readQueue(record.jobList, task, mode.spelling);
    const [first] = queue;
    // The robot may have gone on on another one since the fleet server's live screen was open.
    const robotMapId = maps.find((map) => map.is_use)?.id || robot.mapId;
    // The map of the first job wins, then the robot's. Only a new queue goes on to the first map
    // in the list; for a stored one without either, this stays "" and no plans are asked for.
    const mapId = first?.mapId || robotMapId || (routeId ? '' : maps[0]?.id) || '';
    return { queue, mapId, jobId: first?.jobId ?? '', planId: first?.planId ?? '' };
  });
  const { queue, mapId } = edit;
  // The setter is left out on purpose: this stays the queue of the first render, whatever is
  // edited later.
  const [openedQueue] = useState(queue);
  // The user may only correct the timing of a new task, and come back.
  const keepQueue = useEffectEvent(() => {
    // A queue that has an id leaves no draft. For the others `change()` is used instead of `edit`,
    // as it also takes in a repetition still being typed.
    if (taskId) return;
    const leftTask = buildTaskQueueSavePayload(record, change().queue);
    mode.drafts.setState({ leftTask });
  });
  // The empty list makes the cleanup wait until the editor goes away. As an effect event,
  // `keepQueue` still sees the values of the latest render then, not those of the first.
  useEffect(() => () => keepQueue(), []);

  const load = useLoad(
    mapId ? async (signal) => readPlans(await listOf(mode.getPlans(robot, mapId, signal))) : null,
    [mapId],
    { log: '[task-queue]' },
  );
  useRetry(load, mode);
  const plans = load.data ?? NO_PLANS;

  const [tab, setTab] = useState<'add-plan' | 'queue-order'>('add-plan');
  const showsQueue = tab === 'queue-order';
  const plan = selectedPlanOf(edit, plans, mode.choosesFirst);
  // The queue tab passes the selected job to the scene, the other tab the selected plan. While no
  // map is chosen, the robot's own one stands in.
  const scene = useQueueScene(mode.scene, {
    mapId: mapId || robot.mapId,
    maps,
    robotId: robot.robotId,
    plans,
    queue,
    showsQueue,
    selected: showsQueue ? queue.find(({ jobId }) => jobId === edit.jobId) : plan,
  });

  const [choosesMap, setChoosesMap] = useState(false);
  const [parameters, setParameters] = useState<OpenParameters>();
  // Keeps title and form, so that the sheet does not go blank while it closes. `last &&` leaves
  // the state undefined if no sheet was ever opened.
  const closeParameters = useCallback(
    () => setParameters((last) => last && { ...last, isOpen: false }),
    [],
  );

  // Lets the actions below read current plans and settings without depending on them. As
  // dependencies they would give new functions after each load, and the rows would be drawn anew.
  const latest = useRef({ plans, task });
  // Has no dependency list, so it follows each render, and as a layout effect it is done before
  // the user can press what was drawn.
  useLayoutEffect(() => {
    latest.current = { plans, task };
  });
  const actions = useMemo((): Actions => {
    const repeat: JobActions['repeat'] = (jobId, to) =>
      change((edit) => repeatJob(edit, jobId, to));
    return {
      repeat,
      choose: (plan) => change((edit) => selectPlan(edit, plan)),
      add: (plan) => change((edit) => addPlan(edit, plan, latest.current.task)),
      select: (job) => change((edit) => pressJob(edit, job, latest.current.plans)),
      move: (from, to) => change((edit) => moveJob(edit, from, to)),
      // There is no separate edit for this: a removal is a repetition count of 0, sent once the
      // user agrees.
      async remove(jobId) {
        const message = 't_sure_to_delete_the_plan';
        if (await confirmAppAlert({ title: 't_tip', message })) repeat(jobId, 0);
      },
      // Takes in a repetition still being typed before the sheet covers the list. The form starts
      // from the job's own parameters.
      setUp({ planName, cleanParameterVo }) {
        takeOpenRepetition();
        setParameters({ isOpen: true, title: planName, form: cleanParameterVo });
      },
    };
  }, [change]);

  const nameOf = useCallback(
    (name: string) => (mode.translatesNames ? resolveI18nText(name, t) : wordsOf(name)),
    [mode, t],
  );
  const openMaps = useCallback(() => {
    takeOpenRepetition();
    setChoosesMap(true);
  }, []);
  const insets = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  // What is left for the map once the bar and the least height of the lists, which grows with the
  // letters, are taken off. With insets of 20 in all and normal letters, a window 480 high leaves
  // 480 - 20 - 56 - 150 = 254, used as it is. One of 800 leaves 574, cut to 320, and one of 300
  // leaves 74, raised to 150.
  const room = height - insets.top - insets.bottom - BAR_HEIGHT - LEAST_HEIGHT * useTextScale();
  const mapHeight = Math.max(LEAST_HEIGHT, Math.min(MAP_HEIGHT, room));
  const mapName = mapId ? resolveCurrentMapName(mapId, maps, queue) : robot.mapName;
  const count = mode.countsJobs ? ` (${queue.length})` : '';
  const tabs = [
    { value: 'add-plan', label: t('t_add_plan') },
    { value: 'queue-order', label: `${t('t_queue_order')}${count}` },
  ];

  return (
    <>
      <NavBar
        title={t('t_queue_edit')}
        headerRight={
          <BarButton
            title={t('t_complete')}
            busy={isBusy}
            onPress={() => finish(change().queue, openedQueue)}
          />
        }
      />
      <KeyboardAvoidingView
        behavior="padding"
        keyboardVerticalOffset={insets.top}
        style={styles.fill}
      >
        {/* The keyboard pushes the lists over the map, which keeps its size. */}
        <View style={[styles.mapFrame, { height: mapHeight }]}>
          <View style={{ height: mapHeight }}>
            <MapPanel
              scene={scene}
              mapName={nameOf(mapName)}
              nameIcon="caret-down-outline"
              onPressName={openMaps}
            />
          </View>
        </View>
        <View style={styles.panel}>
          <SegmentedButtons
            list={tabs}
            value={tab}
            onValueChange={(value) => {
              setTab(value === 'add-plan' ? value : 'queue-order');
              // Goes through `change` like the other edits, so a number still being typed in the
              // list that is about to vanish is taken in first.
              change((edit) => selectNothing(edit, plans));
            }}
          />
          {showsQueue ? (
            <QueueOrderList
              queue={queue}
              selectedJobId={edit.jobId}
              nameOf={nameOf}
              actions={actions}
              onMove={actions.move}
            />
          ) : mapId && !load.data ? (
            <ScrollView contentContainerStyle={styles.state}>
              <StatePanel of={load} compact />
            </ScrollView>
          ) : (
            <QueuePlanList
              plans={plans}
              queue={queue}
              selectedPlanId={plan?.planId}
              nameOf={nameOf}
              actions={actions}
            />
          )}
        </View>
      </KeyboardAvoidingView>
      <QueueMapSheet
        visible={choosesMap}
        maps={maps}
        mapId={mapId}
        nameOf={nameOf}
        onChoose={(id) => {
          setChoosesMap(false);
          // An empty id only closes the sheet.
          if (id) change((edit) => chooseMap(edit, id));
        }}
        onClose={() => setChoosesMap(false)}
      />
      {parameters && (
        <QueueParameterSheet
          visible={parameters.isOpen}
          title={nameOf(parameters.title)}
          task={task}
          modeOptions={robot.modeOptions}
          form={parameters.form}
          onChange={(change) =>
            setParameters((last) => last && { ...last, form: change(last.form) })
          }
          onClose={closeParameters}
          onConfirm={() => {
            // Until this point the new values live in `parameters` alone, so closing the sheet in
            // another way leaves the queue untouched.
            change((edit) => setUpJob(edit, parameters.form));
            closeParameters();
          }}
        />
      )}
    </>
  );
}

/**
 * `change` gives the newest state, also before React has drawn it. What the user still types counts
 * first.
 */
function useEdit(begin: () => QueueEdit) {
  const [edit, setEdit] = useState(begin);
  const latest = useRef(edit);
  const change = useCallback((update?: (edit: QueueEdit) => QueueEdit) => {
    takeOpenRepetition();
    if (update) {
      // Builds on the ref, not on the drawn state. If a job is added and another moved before the
      // next render, the move starts from the queue that already has the new job; from `edit` it
      // would lose it.
      latest.current = update(latest.current);
      setEdit(latest.current);
    }
    return latest.current;
  }, []);
  return [edit, change] as const;
}

/**
 * The map frame may shrink and cuts off what no longer fits, while the panel holds its least
 * height. Both are needed for the lists to slide over the map.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  mapFrame: { flexShrink: 1, overflow: 'hidden' },
  state: { flexGrow: 1 },
  panel: { flexGrow: 1, flexBasis: 0, minHeight: LEAST_HEIGHT },
});
