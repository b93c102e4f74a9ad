/*
 * Runs the whole app against simulated servers and checks how the queue of a task is opened,
 * edited, saved and left. Most scenarios run twice, once for the cloud and once for the robot,
 * with paths and expected requests taken from one table. Helpers bring the app to the list, to a
 * stored task or to a new draft; the tests then press what a user would press. Results are read
 * from three places: the screen, the requests that the simulator received, and the tasks in its
 * world. The order matters, since prepared answers and the robot's report have to be there before
 * the page that needs them.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { type Href, router } from 'expo-router';
import type { PanGesture } from 'react-native-gesture-handler';
import { getByGestureTestId } from 'react-native-gesture-handler/jest-utils';
import { Realtime_WS } from '@/api/realtime';
import type { TaskRecord } from '@/api/task';
import { fill, layOutMaps, openApp, pathname, press } from '@/jest/open-app';
import { expectStill } from '@/jest/still';
import { robotRecord } from '@/simulator/fleet/device';
import { launchSimulators } from '@/simulator/in-test';
import { planRecord } from '@/simulator/plan-record';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { useRobotStore } from '@/stores';
import { useLocaleRobotStore } from '@/stores/locale';
import { cloudQueue } from './cloud-mode';
import { robotQueue } from './robot-mode';

/**
 * Shared by the whole suite: tests change its world, prepare answers with sim.answer and read the
 * requests from sim.received.
 */
const sim = launchSimulators();

/**
 * What differs between the two ways of working. The spread queue objects bring list and drafts,
 * which the helpers use, too. Both lists of requests are in sorted order, because asked() sorts
 * what it returns, and they are compared as a whole: a request that is made twice fails the test
 * just like a missing one.
 */
const MODES = {
  cloud: {
    ...cloudQueue,
    path: '/task-queue',
    save: '/task/task',
    start: '/clean/default/start',
    home: '/',
    tasks: 'Tasks',
    side: 'fleet',
    listAsks: ['/clean/list'],
    editorAsks: [
      '/device/plannerConfig/101',
      '/files/map/11.png',
      '/map/availableMaps',
      '/map/plan/path',
      '/maps/plan/list',
      '/task/task',
    ],
  },
  robot: {
    ...robotQueue,
    path: '/pages-locale/task-queue',
    save: '/task/setTask',
    start: '/task/defaultTask',
    home: '/pages-locale/home',
    tasks: 'No cleaning task',
    side: 'robot',
    listAsks: ['/task/tasks'],
    editorAsks: [
      '/files/map/11.png',
      '/map/mapInfo',
      '/map/maps',
      '/map/plan/path',
      '/map/plans',
      '/map/virtualWall',
      '/robot/param',
      '/task/canEdit',
      '/task/taskDetail',
    ],
  },
} as const;
type Mode = keyof typeof MODES;
/**
 * The const assertion keeps the two literals, so that mode has the type Mode in each test and can
 * index MODES.
 */
const BOTH = ['cloud', 'robot'] as const;

beforeEach(() => {
  // Status comes from report() in the tests that need a fixed one. The test that resets the world
  // to another state switches this off again.
  sim.world.live = false;
  jest.spyOn(console, 'warn').mockImplementation();
  // In the evening a new task would end after midnight, which the robot's editor has the user confirm.
  jest.spyOn(Date, 'now').mockReturnValue(new Date('2026-04-28T09:00:00').getTime());
});

/** The robot's status, as a frame brings it. */
function report() {
  const [robot] = sim.world.robots;
  useRobotStore.getState().SET_ROBOT_INFO(robotRecord(robot!, sim.world));
  // Where the live screen has last seen it.
  useRobotStore.getState().SET_ROBOT_MAP_ID('11');
  // The robot's pages keep its map in a store of their own, so both stores are filled whatever the
  // mode.
  useLocaleRobotStore
    .getState()
    .setRobotBaseInfo({ robotMapId: robot!.mapId, robotMapName: 'Lobby' });
}

/** The list of tasks, to which the home tab has led. */
async function openList(mode: Mode) {
  // The app starts at the home page and the list is pushed above it. Several tests rely on this:
  // one step back from the list has to end at "/".
  await openApp(sim, '/', { account: 'demo', onRobot: true });
  await screen.findByText('All devices');
  // Comes before the list opens, so that the pages find a robot with a known map.
  report();
  await act(async () => router.push(MODES[mode].list));
}

/**
 * Pushes the editor above the list, as a press on "Edit queue" would, so that a finished save has
 * a list to return to.
 */
async function open(mode: Mode, taskId: string) {
  await openList(mode);
  await act(async () => router.push(`${MODES[mode].path}?taskId=${taskId}` as Href));
}

/** The same by the way that a user takes, with an idle robot. */
async function walkToList(mode: Mode) {
  // Has to come before the app opens, or the first pages would show the former world.
  sim.reset('idle');
  await openApp(sim, MODES[mode].home, { account: 'demo', onRobot: mode === 'robot' });
  fireEvent.press(await screen.findByText(MODES[mode].tasks));
  await screen.findByRole('button', { name: /^Evening round/ });
  // With the first report the home asks once more which map the robot is on.
  const hasReported = () => useLocaleRobotStore.getState().meta.rawRealtime !== null;
  // Without this wait, that late request could fall into the next asked() and spoil its
  // comparison.
  if (mode === 'robot') await waitFor(() => expect(hasReported()).toBe(true));
}

/**
 * The name is full of characters that suffer if it is escaped wrongly or not at all on its way.
 * The times cross midnight, hence daySpan 1. In the simulator's world arrangeCode and arrangeTime
 * turn up as schedule and days, taskMode and cleanIntensity as gear, and activated 0 as isOn
 * false.
 */
const timing: TaskRecord = {
  taskCode: '50% "A&B" +1',
  startTime: '22:00:00',
  endTime: '02:00:00',
  daySpan: 1,
  repetition: 3,
  arrangeCode: 4,
  arrangeTime: '1,7',
  taskMode: 3,
  cleanIntensity: 2,
  activated: 0,
};

/** A new task, with a page behind it that stands for its timing editor. */
async function openNew(mode: Mode, task: Partial<TaskRecord> = {}) {
  await openList(mode);
  // If the editor left this page in the history, a step back after saving would end here instead
  // of at the list or the home page.
  await act(async () => router.push('/privacy' as Href));
  // The draft has to be stored before the editor opens, since the path carries no task id from
  // which it could load one.
  MODES[mode].drafts.getState().setDraftTaskInfo({ ...timing, ...task });
  await act(async () => router.push(MODES[mode].path as Href));
}

/**
 * The filter is needed for the cloud, where the same path also serves to read a task.
 */
const saves = (mode: Mode) =>
  sim.received.find(MODES[mode].save).filter(({ method }) => method === 'POST');
/**
 * Shortens each job to plan, repetitions, gear level and speed, in the order of the queue;
 * undefined if there is no such task.
 */
const jobsOf = (id: string) =>
  sim.world.tasks
    .find((task) => task.id === id)
    ?.jobs.map(({ planId, repetition, gear, speed }) => [planId, repetition, gear.level, speed]);

/** Takes hold of a job's row, and gives what its finger does next. */
function hold(jobId: string) {
  // Calls the gesture's handlers directly, starting at 500. A move counts from that start and not
  // from the last move: move(90) and then move(95) ends at 595. Letting go reports position 0, so
  // a drop that used it instead of the last move would end in the wrong place.
  const { handlers } = getByGestureTestId(`row ${jobId}`) as PanGesture;
  const at = (absoluteY: number) => ({ absoluteY }) as never;
  act(() => handlers.onStart?.(at(500)));
  return {
    move: (by: number) => act(() => handlers.onUpdate?.(at(500 + by))),
    letGo: () => act(() => handlers.onFinalize?.(at(0), true)),
  };
}

/** What has been asked for since the last call, once all is quiet. */
async function asked() {
  // Waits half a second of real time, so that a request that comes too late or too often is caught
  // as well. Frames of the sockets are left out, and clearing the record makes the next call begin
  // from here.
  await new Promise((passed) => setTimeout(passed, 500));
  const paths = sim.received.all.flatMap(({ method, path }) => (method === 'FRAME' ? [] : path));
  sim.received.clear();
  return paths.sort();
}

/**
 * Asked once a new task is stored; seeing it therefore also shows that the save went through.
 */
const WANTS_START = 'Do you want to start the task now?';

test.each(BOTH)(
  '%s: each way into a queue and back asks once and leaves no map, and reports draw nothing anew',
  async (mode) => {
    const { side, listAsks, editorAsks } = MODES[mode];
    await walkToList(mode);
    // Throws away what the way to the list has asked for.
    await asked();
    // Heard by whatever can be pressed around the switch.
    fireEvent(screen.getByRole('switch', { name: 'Evening round' }), 'click');
    // The click on the switch must not reach the row around it, which would open its menu.
    expect(await asked()).toEqual([]);
    expect(screen.queryByText('Edit queue')).toBeNull();

    // The second visit expects the same requests as the first, so neither something left over from
    // the first nor a doubled listener goes unnoticed.
    for (let visit = 1; visit <= 2; visit++) {
      await press(/^Evening round/);
      await press('Edit queue');
      await screen.findByText('Map loading');
      layOutMaps();
      // The maps have been given a size just before, and their requests belong to the expected
      // ones.
      expect(await asked()).toEqual(editorAsks);
      expect(screen.queryByText('Map loading')).toBeNull();
      if (visit === 2) {
        await expectStill(sim, side);
        await press(/^Queue order/, 'tab');
        const more = await screen.findByRole('button', { name: 'More Entrance hall' });
        // The button found before the loop is pressed ten times, from 1 to 11, so it must stay
        // usable while the count changes.
        for (let i = 0; i < 10; i++) fireEvent.press(more);
        await screen.findByDisplayValue('11');
        // Editing stays on the device until it is saved.
        expect(await asked()).toEqual([]);
        await expectStill(sim, side);
      }
      await press('Back');
      expect(await asked()).toEqual(listAsks);
      // A map scene that is still mounted after leaving would go on drawing behind the list.
      expect(screen.UNSAFE_queryAllByType(MapScene)).toEqual([]);
    }
    await expectStill(sim, side);
  },
);

test.each(BOTH)(
  '%s: a new task goes over its timing to its queue, and back without losing it, starts, and leads home',
  async (mode) => {
    await walkToList(mode);
    // This one is given up.
    await press('Create task');
    await press('Next');
    await press('Add Along the windows');
    await press('Back');
    await press('Back');

    // The same way again: nothing of the draft that was given up may turn up, which the single job
    // further down confirms.
    await press('Create task');
    await press('Next');
    await press('Add Along the windows');
    const field = await screen.findByLabelText('Execution count Along the windows');
    // The field gets no blur. The 3 has to survive the press on "Back" and the whole detour over
    // the timing page.
    fireEvent(field, 'focus');
    fireEvent.changeText(field, '3');
    await press('Back');
    await press('Cleaning gear Standard');
    await press('Power', mode === 'cloud' ? 'button' : 'radio');
    await waitFor(() => expect(screen.queryByText('Standard')).toBeNull());
    await press('Next');
    // No plan is added again after the second "Next", so a queue lost on the way could not be
    // saved here.
    await press('Done');
    await screen.findByText(WANTS_START);
    screen.getByText(/switch it on/);
    await press('Confirm');
    await waitFor(() => expect(pathname()).toBe(MODES[mode].list));
    const { robots, tasks } = sim.world;
    expect(robots[0]!.job?.planId).toBe('502');
    // Three tasks were there before; the draft that was given up must not have added one.
    expect(tasks).toHaveLength(4);
    // The repetitions come from the number typed before the detour, the gear from the change made
    // during it.
    expect(tasks[3]!.jobs).toMatchObject([{ repetition: 3, gear: { mode: 3, level: 2 } }]);
    const { name } = tasks[3]!;
    await screen.findByRole('button', { name: new RegExp(`^${name},`) });
    await press('Back');
    await waitFor(() => expect(pathname()).toBe(MODES[mode].home));
    // As soon as the robot reports it.
    if (mode === 'robot') await screen.findByText(name);
  },
);

test.each(BOTH)('%s: a queue stays as it was edited, whatever comes over it', async (mode) => {
  // Slow answers for both modes, so that the loading text can be seen before the task arrives.
  sim.answer({ path: '/task/task', delay: 200, times: 1 });
  sim.answer({ path: '/task/taskDetail', delay: 200, times: 1 });
  await open(mode, 'T2');
  await screen.findByText(/^Loading/);
  await press(/^Queue order/, 'tab');
  await press('More Entrance hall');
  await press('Plan parameters Along the windows');
  await press('Power');
  await press('Less Moving Speed');
  // Reports that arrive while the sheet is open must not reset what was chosen in it.
  for (let i = 0; i < 3; i++) act(report);
  await press('Confirm');
  await press('Plan parameters Along the windows');
  // This second step down ends with "Cancel", so the speed stays at the 0.5 that was confirmed
  // before.
  await press('Less Moving Speed');
  await press('Cancel');
  const finger = hold('T2-1');
  // Far enough to move the first job below the second.
  finger.move(80);
  finger.letGo();

  // From here on, neither a lost and regained robot nor a page opened above the editor may make it
  // load again, which would overwrite the edits.
  sim.received.clear();
  act(() => useRobotStore.getState().SET_ROBOT_INFO(null));
  act(report);
  await act(async () => router.push('/alarm-operation-list'));
  await act(async () => router.back());
  await waitFor(() => layOutMaps());
  for (const path of ['/task/task', '/task/taskDetail', '/map/availableMaps', '/map/maps']) {
    expect(sim.received.find(path)).toEqual([]);
  }
  // The first save is refused. The edits have to stay on the page, because the second "Done" sends
  // them without another change.
  const refusal = { code: 400, message: 'Not now', times: 1 };
  sim.answer({ path: MODES[mode].save, method: 'POST', ...refusal });
  await press('Done');
  await screen.findByText('Not now');
  if (mode === 'robot') await press('Confirm');
  await press('Done');
  await waitFor(() => expect(pathname()).toBe(MODES[mode].list));
  // Order from the drag, gear level 2 and 0.5 from the confirmed sheet for 502, and two
  // repetitions for 501 from the press on "More".
  expect(jobsOf('T2')).toEqual([
    ['502', 1, 2, 0.5],
    ['501', 2, 1, 0.6],
  ]);
  // One step leads from the list to the home page, so the editor is gone from the history.
  await act(async () => router.back());
  expect(pathname()).toBe('/');
});

test.each(BOTH)(
  '%s: a new task is added once, and no way back leads to its timing',
  async (mode) => {
    await openNew(mode);
    // The queue is still empty, so "Done" must ask for a plan instead of saving.
    await press('Done');
    await screen.findAllByText('Add plan');
    await press('Add Entrance hall');
    // The task is already stored when its start is refused. What follows has to change that task,
    // not add another.
    sim.answer({ path: MODES[mode].start, code: 400, message: 'Not now', times: 1 });
    await press('Done');
    await screen.findByText(WANTS_START);
    await press('Confirm');
    await screen.findByText('Not now');
    if (mode === 'robot') await press('Confirm');
    // Raises the count from 1 to 2, so that the second save has something to bring to the stored
    // task.
    await press('More Entrance hall');
    await press('Done');
    await screen.findByText(WANTS_START);
    sim.answer({ path: MODES[mode].start, code: 400, message: 'Not yet', times: 1 });
    await press('Confirm');
    await screen.findByText('Not yet');
    if (mode === 'robot') await press('Confirm');
    await press('Back');
    await waitFor(() => expect(pathname()).toBe(MODES[mode].list));

    const added = sim.world.tasks.filter(({ name }) => name === timing.taskCode);
    // toMatchObject also compares the length of the array, so a second task with this name would
    // fail here.
    expect(added).toMatchObject([
      {
        start: '22:00:00',
        end: '02:00:00',
        daySpan: 1,
        repetition: 3,
        isOn: false,
        schedule: 4,
        days: '1,7',
        gear: { mode: 3, level: 2 },
        // As fast as the robot may go.
        jobs: [{ repetition: 2, speed: mode === 'cloud' ? 1.2 : 0.5 }],
      },
    ]);
    // One request adds the task and one changes it after the refused start. The second refusal is
    // followed by leaving, without a save.
    const [, second, ...others] = saves(mode);
    expect(others).toEqual([]);
    const id = { taskId: added[0]!.id };
    // The fleet server's jobs go without it.
    expect(second?.json).toMatchObject({ ...id, jobList: [mode === 'robot' ? id : {}] });
    // A draft left in the store would turn up again in the next new task.
    expect(MODES[mode].drafts.getState().draftTaskInfo).toBeNull();
    await act(async () => router.back());
    expect(pathname()).toBe('/');
  },
);

test.each(BOTH)('%s: a new task whose answer was lost is not added again', async (mode) => {
  // A stored task gets the same name as the new one, so the name alone can't tell which of them
  // came from the lost save.
  const [, other] = sim.world.tasks;
  other!.name = timing.taskCode!;
  await openNew(mode);
  await press('Add Entrance hall');
  // The simulator carries out the save but its answer gets lost: the app sees a failure although
  // the task exists.
  sim.answer({ path: MODES[mode].save, method: 'POST', drop: 'answer', times: 1 });
  await press('Done');
  await waitFor(() => expect(sim.world.tasks).toHaveLength(4));
  // Some robots send the code of the schedule as a text, and hold the list in a record.
  sim.world.tasks[3]!.schedule = `${timing.arrangeCode}` as never;
  // Just ids and names, so the list doesn't say which of the two tasks with this name is the new
  // one; their details have to be read.
  const tasks = sim.world.tasks.map(({ id, name }) => ({ taskId: id, taskCode: name }));
  sim.answer({ path: '/task/tasks', code: 200, data: { tasks } });
  const details = ['/task/task', '/task/taskDetail'];
  for (const path of details) {
    // The first read of details has null in the place of the jobs, which the comparison must get
    // over.
    sim.answer({ path, method: 'GET', code: 200, data: { jobList: null }, times: 1 });
  }
  await press('Confirm');
  await press('More Entrance hall');
  await press('Done');
  await screen.findByText(WANTS_START);
  const reads = details.flatMap((path) => sim.received.find(path));
  // Two reads are enough, as many as there are tasks with this name.
  expect(reads.filter(({ method }) => method === 'GET')).toHaveLength(2);
  const [, , , ...added] = sim.world.tasks;
  // The count of 2 shows that the second "Done" changed the task from the first one. An added copy
  // would make the array longer.
  expect(added).toMatchObject([{ name: timing.taskCode, jobs: [{ repetition: 2 }] }]);
  // The older task with the same name keeps its time and its count.
  expect(other).toMatchObject({ start: '07:30:00', jobs: [{ repetition: 1 }] });
});

test.each(BOTH)('%s: nobody leaves a save, and the next one begins with it', async (mode) => {
  const { save: path, listAsks } = MODES[mode];
  // The delay keeps the save open long enough for an attempt to leave.
  const save = { path, method: 'POST', delay: 300, times: 1 };
  /** By a browser's own button, too, which lies above the cover. */
  const tryToLeave = async () => {
    await screen.findByText('Loading...');
    const page = pathname();
    await act(async () => router.back());
    expect(pathname()).toBe(page);
  };
  await openList(mode);
  await press(/^Evening round/);
  await press('Schedule settings');
  await fill('Task name', 'Late round');
  // The cloud has a request of its own for changes of the schedule; the robot takes them by the
  // same path as the queue.
  sim.answer(mode === 'cloud' ? { ...save, path: '/clean/update' } : save);
  // For a while the list still has the old one; the fleet server is asked for it before a save, too.
  sim.answer({ path: listAsks[0], delay: 600, times: mode === 'cloud' ? 2 : 1 });
  await press('Save');
  await tryToLeave();
  // The row still has its old name, as the list is answered late. The page behind it must already
  // begin with the saved one, or the next save would bring the old name back.
  await press(/^Evening round/);
  await press('Schedule settings');
  await screen.findByDisplayValue('Late round');
  await press('Back');
  await press(/^Late round/);
  await press('Edit queue');
  await press('More Entrance hall');
  sim.answer(save);
  await press('Done');
  await tryToLeave();

  await press('Create task');
  await press('Next');
  await press('Add Entrance hall');
  // The same check for a task that is only being created, where the first save has yet to bring an
  // id.
  sim.answer(save);
  await press('Done');
  await tryToLeave();
  await screen.findByText(WANTS_START);
  // The rest concerns the cloud, where the loss of the robot leads back to the home page even over
  // the open question.
  if (mode === 'robot') return;
  // A colleague takes the robot.
  act(() => Realtime_WS.emit('deviceLoginOut', {}));
  await waitFor(() => expect(pathname()).toBe('/'));
});

test.each(BOTH)(
  '%s: a save leaves what a colleague has changed of the task meanwhile',
  async (mode) => {
    // Looked up anew at each call, so that the checks see the task as it is stored at that moment.
    const task = () => sim.world.tasks.find(({ id }) => id === 'T2')!;
    // Kept from the start, so that later steps can put the original jobs back.
    const { jobs } = task();
    const change = (fields: Partial<ReturnType<typeof task>>) => Object.assign(task(), fields);
    const edit = async (what: string) => {
      await press(/^Evening round/);
      await press(what);
    };
    /** In the place of the task, once. */
    const answerNothing = () => {
      const path = mode === 'cloud' ? '/task/task' : '/task/taskDetail';
      sim.answer({ path, method: 'GET', code: 200, data: {}, times: 1 });
    };
    await openList(mode);
    await edit('Edit queue');
    // User and colleague each change another job, and the colleague the start time, too. The
    // stored task has to end up with all three changes.
    await press('More Entrance hall');
    change({ start: '21:00:00', jobs: [jobs[0]!, { ...jobs[1]!, repetition: 4 }] });
    // The task is read again before it is saved. An empty answer must stop the save, since there
    // is nothing to merge the edits into.
    answerNothing();
    await press('Done');
    await screen.findByText('Failed to execute task.');
    await press('Done');
    await waitFor(() => expect(task().jobs).toMatchObject([{ repetition: 2 }, { repetition: 4 }]));
    expect(task().start).toBe('21:00:00');

    await edit('Edit queue');
    await screen.findByRole('button', { name: 'More Entrance hall' });
    // The user has changed nothing here, so saving must not bring back the job that the colleague
    // has taken out.
    change({ jobs: jobs.slice(1) });
    await press('Done');
    await waitFor(() => expect(pathname()).toBe(MODES[mode].list));
    expect(task().jobs).toHaveLength(1);

    change({ jobs });
    await edit('Edit queue');
    // The user takes out one job and the colleague the other. Together nothing would be left to
    // run, so the save is held back and the stored job stays.
    await press('Less Along the windows');
    change({ jobs: jobs.slice(1) });
    await press('Done');
    // Its tab, and why the task can't be saved.
    await waitFor(() => expect(screen.getAllByText('Add plan')).toHaveLength(2));
    expect(task().jobs).toHaveLength(1);
    await press('Back');

    // The other way round: the schedule is saved while the colleague changes jobs, name and start.
    // Just the count that the user typed may replace a stored value.
    await edit('Schedule settings');
    await fill('Execution count', '3');
    change({ jobs, name: 'Late round', start: '22:00:00' });
    await press('Save');
    await screen.findByRole('button', { name: /^Late round, 22:00/ });
    expect(task()).toMatchObject({ repetition: 3, jobs: [{ planId: '501' }, { planId: '502' }] });
  },
);

test.each(BOTH)(
  '%s: neither order nor schedule of a task changes with a robot that lists jobs as it likes and stores all it is sent',
  async (mode) => {
    sim.reset('loose-tasks');
    // Has to follow the reset, as beforeEach ran before it.
    sim.world.live = false;
    const [task] = sim.world.tasks;
    // Switched on, so that a save that sends a default for the switch would show in the result.
    task!.isOn = true;
    // Puts the switch, the task's own count and the order of its plans into one list, so that one
    // comparison covers them.
    const stands = () => {
      const { isOn, repetition, jobs } = sim.world.tasks[0]!;
      return [isOn, repetition, ...jobs.map(({ planId }) => planId)];
    };
    await openList(mode);
    await press(/^Evening round/);
    await press('Edit queue');
    await press('More Entrance hall');
    await press('Done');
    await waitFor(() => expect(pathname()).toBe(MODES[mode].list));
    // The job's count went up, yet the second entry is the task's own and stays 1; the plans keep
    // their order.
    expect(stands()).toEqual([true, 1, '501', '502']);

    await press(/^Evening round/);
    await press('Schedule settings');
    await fill('Execution count', '3');
    await press('Save');
    await waitFor(() => expect(pathname()).toBe(MODES[mode].list));
    expect(stands()).toEqual([true, 3, '501', '502']);
  },
);

test.each([
  ['cloud', '/clean/remove', 'Delete'],
  ['robot', '/task/delTask', 'Delete (1)'],
] as const)(
  '%s: whoever comes back while a task is deleted finds it gone',
  async (mode, path, button) => {
    await openList(mode);
    await press('Select several');
    await press(/^Evening round/, 'checkbox');
    // The deletion is still under way when the user goes away and comes back, and the list must
    // not show the task meanwhile.
    sim.answer({ path, delay: 300, times: 1 });
    await press(button);
    await press('Confirm');
    // Leaves once the request has arrived, not before it was sent.
    await sim.received.until((request) => request.path === path);
    await act(async () => router.back());
    await act(async () => router.push(MODES[mode].list));
    await screen.findByRole('button', { name: /^Morning round/ });
    expect(screen.queryByRole('button', { name: /^Evening round/ })).toBeNull();
  },
);

test('a row follows the finger, and the numbers say where it would be dropped', async () => {
  // A third job makes a drag over two places possible. It is a copy of the first, but with an id
  // and a plan of its own.
  sim.world.tasks[0]!.jobs.push({ ...sim.world.tasks[0]!.jobs[0]!, id: 'T2-3', planId: '503' });
  await open('cloud', 'T2');
  await press(/^Queue order/, 'tab');
  /** The plans with the numbers on their rows. */
  const rows = () =>
    screen.getAllByRole('radio').map((row) => {
      const [number] = row.parent!.parent!.parent!.parent!.findAll(({ props }) =>
        /^\d$/.test(props.children),
      );
      return number?.props.children;
    });
  await screen.findByText('Corridor');
  const finger = hold('T2-1');
  // One place further down. The finger then moves on by 5 without reaching the next place, and the
  // props of the rows have to be the same objects as before.
  finger.move(90);
  // A way that leads to no other place draws no row anew.
  const drawn = screen.getAllByRole('radio').map(({ props }) => props);
  finger.move(95);
  screen.getAllByRole('radio').forEach(({ props }, i) => {
    expect(props).toBe(drawn[i]);
  });
  finger.move(160);
  // During the drag the rows keep their places and only the numbers change: the held one would
  // become third, the others move up. After the drop the rows stand in the new order and count 1,
  // 2, 3 again.
  expect(rows()).toEqual([3, 1, 2]);
  finger.letGo();
  expect(rows()).toEqual([1, 2, 3]);
  await press('Done');
  await waitFor(() =>
    expect(jobsOf('T2')?.map(([planId]) => planId)).toEqual(['502', '503', '501']),
  );
});

// The first case does nothing extra, because the test presses "Done" in each case afterwards.
test.each([
  ['Done', async () => {}],
  ['the other tab', () => press(/^Queue order/, 'tab')],
  ['another button', () => press('More Along the windows')],
])('a number that is still being typed counts for %s', async (_, leave) => {
  await open('robot', 'T2');
  const field = await screen.findByLabelText('Execution count Entrance hall');
  fireEvent(field, 'focus');
  // No blur follows, so what is pressed next has to take the number itself. The x is dropped and
  // 12 remains.
  fireEvent.changeText(field, '1x2');
  await leave();
  await press('Done');
  await waitFor(() => expect(jobsOf('T2')?.[0]).toEqual(['501', 12, 1, 0.6]));
});

test.each(BOTH)('%s: in a custom task each plan wants a mode of its own', async (mode) => {
  // With this mode the sheet lets a job choose its own, which the other tests do not use.
  await openNew(mode, { taskMode: 6 });
  await press('Add Entrance hall');
  await press('Done');
  await screen.findByText(/^Please select/);
  // The missing mode is found before a request is sent.
  expect(saves(mode)).toEqual([]);
  await press(/^Queue order/, 'tab');
  await press('Plan parameters Entrance hall');
  await press('Vacuuming', 'tab');
  await press('Power');
  for (let i = 0; i < 3; i++) act(report);
  await press('Confirm');
  await press('Done');
  await screen.findByText(WANTS_START);
  // Mode and level come from the sheet, and the reports that arrived while it was open have not
  // reset them.
  expect(sim.world.tasks.at(-1)).toMatchObject({ jobs: [{ gear: { mode: 2, level: 2 } }] });
});

test('a notice that is tapped over the question stays, and leads back to the tasks', async () => {
  await openNew('cloud');
  await press('Add Entrance hall');
  await press('Done');
  await screen.findByText(WANTS_START);
  await act(async () => router.push('/alarm-operation-list'));
  // Gives a delayed navigation the chance to happen, so that the check doesn't pass too early.
  await new Promise((passed) => setTimeout(passed, 50));
  expect(pathname()).toBe('/alarm-operation-list');
  await act(async () => router.back());
  await waitFor(() => expect(pathname()).toBe('/task-manage'));
  // Leaving the question unanswered must not start the robot.
  expect(sim.received.find('/clean/default/start')).toEqual([]);
});

test.each(BOTH)(
  '%s: over the charging point the robot starts once the user agrees',
  async (mode) => {
    Object.assign(sim.world.robots[0]!, { state: 1, driven: 12, taskSeconds: undefined });
    await openNew(mode);
    await press('Add Entrance hall');
    await press('Done');
    await screen.findByText(WANTS_START);
    // Agrees to the start; the robot's position then leads to a second question, which has to be
    // confirmed as well before the work begins.
    await press('Confirm');
    await screen.findByText(/charging point first/);
    await press('Confirm');
    await waitFor(() => expect(pathname()).toBe(MODES[mode].list));
    await screen.findByText('Success');
    expect(sim.world.robots[0]).toMatchObject({ state: 2, job: { planId: '501' } });
  },
);

test.each(BOTH)(
  '%s: a new task begins on the map that the robot works on, and runs plans of others, too',
  async (mode) => {
    // report() passes this map on as the robot's own, while the map of the live screen stays at
    // 11. The editor has to follow the robot.
    sim.world.robots[0]!.mapId = '12';
    await openNew(mode);
    // The two modes differ here: in the cloud the plan is already chosen when the editor opens, on
    // the robot it isn't.
    await screen.findByRole('radio', { name: /^Corridor/, checked: mode === 'cloud' });
    await press('Add Corridor');
    // Opens the choice of maps by the name of the current one; a job that is already queued has to
    // outlive the change.
    await press('Offices');
    await press(/Lobby/, 'radio');
    await press(/^Along the windows/, 'radio');
    await screen.findByRole('radio', { name: /^Along the windows/, checked: true });
    await press('Add Entrance hall');
    // A job that is pressed shows its map.
    await press(/^Queue order/, 'tab');
    await press(/^Corridor/, 'radio');
    await screen.findByRole('button', { name: 'Offices' });
    await press('Done');
    await screen.findByText(WANTS_START);
    // One task holds jobs from two maps, in the order in which they were added.
    expect(sim.world.tasks.at(-1)!.jobs).toMatchObject([{ planId: '503' }, { planId: '501' }]);
  },
);

test.each(BOTH)('%s: ids may come as numbers', async (mode) => {
  // Carries both spellings of id and name, so that one record serves the requests of both modes.
  const map = { id: 11, mapId: 11, name: 'Lobby', mapName: 'Lobby' };
  const [plan] = sim.world.plans;
  const plans = [{ ...planRecord(plan!, 'Lobby'), mapId: 11, planId: Number(plan!.id) }];
  for (const path of ['/map/availableMaps', '/map/maps'])
    sim.answer({ path, data: [map], code: 200 });
  for (const path of ['/maps/plan/list', '/map/plans'])
    sim.answer({ path, data: plans, code: 200 });
  await open(mode, 'T2');
  // The job's plan id is a text and the plan's a number. "More" instead of "Add" shows that they
  // were still matched.
  await screen.findByRole('button', { name: 'More Entrance hall' });
  await press('Lobby');
  await screen.findByRole('radio', { name: /^Lobby/, checked: true });

  MODES[mode].drafts.getState().setDraftTaskInfo(timing);
  await act(async () => router.push(MODES[mode].path as Href));
  await press('Add Entrance hall');
  // The new task's id comes as a number, too, within a record or bare, and both have to count as a
  // successful save.
  const data = mode === 'cloud' ? { id: 7 } : 7;
  sim.answer({ path: MODES[mode].save, method: 'POST', code: 200, data, times: 1 });
  await press('Done');
  await screen.findByText(WANTS_START);
});

test.each(BOTH)('%s: a robot that knows no highest speed drives at 0.8 m/s', async (mode) => {
  // Covers the source of the limit in both modes, so each test run meets a failure.
  for (const path of ['/device/plannerConfig/101', '/robot/param']) {
    sim.answer({ path, status: 404 });
  }
  await openNew(mode);
  await press('Add Entrance hall');
  await press('Done');
  await screen.findByText(WANTS_START);
  expect(sim.world.tasks.at(-1)!.jobs).toMatchObject([{ speed: 0.8 }]);
});

test('what has failed is asked for again, and nothing else', async () => {
  const failing = { code: 400, message: 'Too busy' };
  // These answers hold until the returned function is called, which later marks the moment when
  // the server recovers.
  const task = sim.answer({ path: '/task/task', ...failing });
  const plans = sim.answer({ path: '/maps/plan/list', ...failing });
  await open('cloud', 'T2');
  await screen.findByText('Too busy');
  sim.received.clear();
  task();
  await press('Reload');
  await press(/^Queue order/, 'tab');
  // Works although the plans have not loaded. Afterwards the plan is out of the queue, so "Add
  // Entrance hall" can show that the list has arrived.
  await press('Delete Entrance hall');
  await press('Confirm');
  await press('Add plan', 'tab');
  await screen.findByText('Too busy');
  plans();
  // Coming back to the page is enough to ask for the failed plans again; nothing is pressed for
  // it.
  await act(async () => router.push('/alarm-operation-list'));
  await act(async () => router.back());
  await screen.findByRole('button', { name: 'Add Entrance hall' });
  const otherPlans = sim.answer({ path: '/maps/plan/list', ...failing });
  await press('Lobby');
  await press(/Offices/, 'radio');
  await screen.findByText('Too busy');
  otherPlans();
  // Here the trigger is the connection: once the sockets are closed, the failed request has to be
  // repeated without the user.
  for (const socket of sim.sockets) socket.close();
  await screen.findByRole('button', { name: 'Add Corridor' });
  for (const path of ['/map/availableMaps', '/device/plannerConfig/101']) {
    expect(sim.received.find(path)).toEqual([]);
  }
  // Counted since the record was cleared, so this one is the "Reload" itself; the later retries
  // left the task alone.
  expect(sim.received.find('/task/task')).toHaveLength(1);
});

test('without any task to edit the list of tasks comes back', async () => {
  await openList('robot');
  // The path has no task id and no draft was stored, so the editor has nothing to show.
  await act(async () => router.push('/pages-locale/task-queue'));
  await waitFor(() => expect(pathname()).toBe('/pages-locale/task-manage'));
});
