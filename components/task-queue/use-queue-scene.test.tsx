/*
 * Runs `useQueueScene` on a real map panel against simulated servers, once with each scene mode
 * where both matter. `open` logs in, builds a queue over two maps and renders the page; `change`
 * then alters the hook's options as the editor would. What is checked is the state of the scene's
 * stores and the requests received, not pixels.
 */
import { act, render, waitFor } from '@testing-library/react-native';
import { ExpoRoot, type Href, router, Stack } from 'expo-router';
import { getMockContext } from 'expo-router/testing-library';
import { type ComponentProps, useState } from 'react';
import { getAvailableMapsApi, getPlanListApi } from '@/api/map';
import { getPlans } from '@/api-locale/map';
import { MapPanel } from '@/components/map-scene/MapPanel';
import { layOutMaps } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import type { CloudMapRecord, PlanningDto } from '@/src/skiav1/converters/types';
import { useMapStore, usePlanningStaticLayerStore } from '@/src/skiav1/scene/stores';
import { useUserStore } from '@/stores';
import { useLocaleUserStore } from '@/stores/locale/user-store';
import { createQueueJobDraftFromPlan, syncQueueSerialNumbers } from './queue-jobs';
import { cloudQueueScene, robotQueueScene } from './scene-modes';
import { useQueueScene } from './use-queue-scene';

const sim = launchSimulators();
const robotId = '101';
const MODES = { cloud: cloudQueueScene, robot: robotQueueScene };
type Mode = keyof typeof MODES;

type Options = Parameters<typeof useQueueScene>[1];
/**
 * Shared between `open` and `Page`: `open` sets `mode` and `begin` before it renders, and `Page`
 * hands back `change` and the latest `scene` on each render.
 */
let mode: Mode;
let begin: Options;
let change: (fields: Partial<Options>) => void;
let scene: ComponentProps<typeof MapPanel>['scene'];

function Page() {
  const [options, setOptions] = useState(begin);
  // Merges the given fields into the held options inside `act`, so effects have run by the time it
  // returns; what loads asynchronously still needs `settle` or `waitFor`.
  change = (fields) => act(() => setOptions((held) => ({ ...held, ...fields })));
  scene = useQueueScene(MODES[mode], options);
  return <MapPanel scene={scene} />;
}

/** The plans of a map, as the mode lists them. */
async function plansOf(id: string): Promise<PlanningDto[]> {
  if (mode === 'robot') return (await getPlans({ mapId: id })).data;
  return (await getPlanListApi({ robotId, id })).data;
}

async function open(which: Mode) {
  // Must come first: `plansOf` and `Page` both read it.
  mode = which;
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
  const [lobby, office] = [await plansOf('11'), await plansOf('12')];
  const task = { taskId: '', taskMode: 3, taskLevel: 1, maxSpeed: 0.8 };
  // One plan of another map stands between, and one plan is queued twice: the numbers become 501:
  // 1, 503: 2, 502: 3 and 502: 4.
  const jobs = [lobby[0]!, office[0]!, lobby[1]!, lobby[1]!];
  const queue = syncQueueSerialNumbers(jobs.map((plan) => createQueueJobDraftFromPlan(plan, task)));
  const maps: CloudMapRecord[] = (await getAvailableMapsApi({ robotId })).data;
  begin = { mapId: '11', maps, robotId, plans: lobby, queue, showsQueue: true };
  const routes = { _layout: () => <Stack />, index: () => null, page: Page, alarm: () => null };
  process.env.EXPO_ROUTER_IMPORT_MODE = 'sync';
  render(<ExpoRoot context={getMockContext(routes)} location="/page" />);
  await settle();
  return { lobby, office, queue };
}

const settle = () =>
  waitFor(() => {
    // Repeated with each try, since a map view that mounts later needs its layout too before the
    // scene gets ready.
    layOutMaps();
    expect(scene).toMatchObject({ isReady: true, isLoading: false });
  });

/** The plans on the map with their numbers, and the one that is marked. */
function drawn() {
  const { graphics, selectedPlanId } = usePlanningStaticLayerStore.getState();
  return [graphics.map(({ id, data }) => `${id} ${data?.queueSerialNum}`), selectedPlanId];
}
const covered = () => usePlanningStaticLayerStore.getState().areaPathGroups.map((g) => g.planId);
const requests = () => sim.received.all.filter(({ method }) => method !== 'FRAME').length;

test.each(['cloud', 'robot'] as const)(
  '%s: the queued plans of a map have the numbers of the whole queue',
  async (which) => {
    const { office, queue, lobby } = await open(which);
    // 502 runs as jobs 3 and 4 but is drawn once, with the last number. 2 is missing here because
    // it belongs to the other map.
    expect(drawn()).toEqual([['501 1', '502 4'], null]);
    expect(useMapStore.getState().imageSource).toMatchObject({
      uri: expect.stringContaining('/11.png'),
    });

    change({ selected: queue[0] });
    await waitFor(() => expect(covered()).toEqual(['501']));
    expect(drawn()[1]).toBe('501');
    // The robot is asked for walls by plan, while the cloud mode takes them from the plan itself
    // and so sends nothing.
    const walls = () => sim.received.find('/map/virtualWall').length;
    await waitFor(() => expect(walls()).toBe(which === 'robot' ? 1 : 0));

    // A repetition changes neither the map nor what is known of it.
    const before = requests();
    const { graphics } = usePlanningStaticLayerStore.getState();
    change({ queue: queue.map((job) => ({ ...job, repetition: 7 })) });
    // Compared by identity: the memo key, "501 1,502 4", has no repetition in it, so the very same
    // array must remain.
    expect(usePlanningStaticLayerStore.getState().graphics).toBe(graphics);
    expect(requests()).toBe(before);

    // The plans are still those of map 11 here. No queued job of map 12 matches them and the
    // selection is on map 11, so nothing may show until the plans follow.
    change({ mapId: '12' });
    expect([drawn(), covered()]).toEqual([[[], null], []]);
    change({ plans: office });
    await settle();
    expect([drawn(), covered()]).toEqual([[['503 2'], null], []]);

    // With the queue hidden, the selected plan is drawn alone, under the number 0. The selection
    // may be a plan as well as a job, as only its two ids are read.
    change({ mapId: '11', plans: lobby, showsQueue: false, selected: lobby[1] });
    await settle();
    expect([drawn()[0], covered()]).toEqual([['502 0'], []]);
    change({ selected: null });
    expect(drawn()).toEqual([[], null]);
  },
);

test('a covered editor lets go of the map, and draws it again when the user comes back', async () => {
  const { queue } = await open('robot');
  change({ selected: queue[0] });
  await waitFor(() => expect(covered()).toEqual(['501']));
  // The page stays mounted below the pushed screen, so its options outlive the visit. After going
  // back, selection and coverage must return without another `change`.
  act(() => router.push('/alarm' as Href));
  await waitFor(() => expect(drawn()).toEqual([[], null]));
  act(() => router.back());
  await settle();
  await waitFor(() => expect([drawn()[1], covered()]).toEqual(['501', ['501']]));
});

test('without any map there is nothing to wait for', async () => {
  await open('robot');
  // `settle` would time out here, since it waits for a ready scene; the hook itself turns
  // `isLoading` off when the map's id is ''.
  change({ mapId: '', plans: [] });
  expect(scene).toMatchObject({ isReady: false, isLoading: false });
});
