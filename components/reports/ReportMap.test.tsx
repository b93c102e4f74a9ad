/*
 * Runs the app against simulators with a small screen of its own around ReportMap, and checks what
 * reaches the scene and the stores. The test writes the next props to a shared variable, redraws,
 * and waits for the map to settle. Its steps build on each other, so their order matters.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { useReducer } from 'react';
import { getHistoryTackDetailList, getReportQueue } from '@/api-locale/task';
import { layOutMaps, openApp } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useGraphicsStore, useMapStore } from '@/src/skiav1/scene/stores';
import { type JobMap, robotJobMap } from './job-map';
import { ReportMap } from './ReportMap';

const sim = launchSimulators();

let shown: { job: JobMap | null; place: number; showsCoverage: boolean };
/**
 * Set whenever Summary renders, so it can be called only after the app has opened.
 */
let redraw: () => void;

function Summary() {
  [, redraw] = useReducer((count: number) => count + 1, 0);
  // Keyed by place: another job mounts a new map, while a change of showsCoverage alone keeps the
  // one that is there.
  return <ReportMap key={shown.place} mapName="Lobby" {...shown} />;
}

const settle = () =>
  waitFor(() => {
    // Repeated at each try, so that a map which appears only between two tries is laid out too.
    layOutMaps();
    expect(sceneManager.isImageSettled).toBe(true);
    expect(screen.queryByText('Loading...')).toBeNull();
  });
const pictures = () => sceneManager.cleanAreaOverlayItems.map(({ imageSource }) => imageSource);
const zones = () => useGraphicsStore.getState().graphics.map(({ id }) => id);

test("a robot's job on its map, with the map's zones and what was covered", async () => {
  shown = { job: null, place: 0, showsCoverage: false };
  const screens = { 'pages-locale/clean-report/summary': Summary };
  await openApp(sim, '/pages-locale/clean-report/summary', { onRobot: true, screens });
  await screen.findByText('Lobby');
  expect(screen.queryByText('Loading...')).toBeNull();

  const report = (await getHistoryTackDetailList({ pageNo: 1, pageSize: 1 })).data.list![0]!;
  const jobs = (await getReportQueue(report)).data;
  const show = async (place: number, showsCoverage: boolean) => {
    // Whatever is counted afterwards was requested since this step began.
    sim.received.clear();
    shown = { job: robotJobMap(jobs[place]!, report), place, showsCoverage };
    act(redraw);
    await settle();
  };
  // The job names the image of its map.
  await show(0, false);
  expect(sim.received.find('/map/mapInfo')).toHaveLength(0);
  await waitFor(() => expect(zones()).toHaveLength(4));
  expect([pictures(), screen.queryByText(/㎡/)]).toEqual([[], null]);

  // Same place as before, so the coverage must come on top of the loaded map.
  await show(0, true);
  expect(pictures()).toEqual([{ uri: expect.stringMatching(/^http.*\.png$/) }]);
  await screen.findByText(/㎡ \(96%\)/);
  // The covered region has an origin apart from its map's: the overlay must take the first, the
  // map the second.
  const { originX: x, originY: y, mapInfo } = JSON.parse(jobs[0]!.remainingRegion!);
  expect(sceneManager.cleanAreaOverlayItems[0]!.origin).toEqual({ x, y });
  expect(useMapStore.getState().mapOrigin).toEqual({ x: mapInfo.originX, y: mapInfo.originY });
  // Nothing was loaded anew.
  expect(sim.received.find('/map/shapes')).toHaveLength(0);

  // This one leaves it to the robot.
  await show(1, true);
  expect(useMapStore.getState().imageSource).toEqual({ uri: expect.stringMatching(/\?t=\d+$/) });
  expect(pictures()).toHaveLength(1);
  await show(2, true);
  // The exact list also shows that the four zones of the first map are gone.
  await waitFor(() => expect(zones()).toEqual(['705']));
});
