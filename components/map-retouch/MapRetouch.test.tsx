import { screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { getDeviceUsemapApi } from '@/api/device';
import { layOutMaps, openApp, pathname, press } from '@/jest/open-app';
import { robotRecord } from '@/simulator/fleet/device';
import { launchSimulators } from '@/simulator/in-test';
import { retouching } from '@/simulator/robot/realtime';
import { passTime } from '@/simulator/world';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { useRobotStore, useUserStore } from '@/stores';
import { useApiConfigStore, useUserStore as useRobotUser } from '@/stores/locale';

const sim = launchSimulators();
beforeEach(() => {
  sim.world.live = false;
});

const MODES = {
  cloud: {
    page: '/map-page',
    screen: '/map-page/map-retouch',
    side: 'fleet',
    frame: () => ({
      type: 'devicestatus',
      data: { ...robotRecord(sim.world.robots[0]!, sim.world) },
    }),
  },
  robot: {
    page: '/pages-locale/map-page',
    screen: '/pages-locale/map-retouch?mapId=11',
    side: 'robot',
    frame: () => retouching(sim.world),
  },
} as const;
type Mode = keyof typeof MODES;
const modes = Object.keys(MODES) as Mode[];

/** The robot works on, and reports. */
function report(mode: Mode, seconds = 0) {
  passTime(sim.world, seconds);
  const { side, frame } = MODES[mode];
  expect(sim.push(side, frame())).toBe(1);
}

async function open(mode: Mode) {
  const { page, screen, side } = MODES[mode];
  if (mode === 'cloud') {
    await openApp(sim, page, { account: 'demo' });
    await waitFor(() => expect(sim.sockets.map((socket) => socket.side)).toContain(side));
    const who = useUserStore.getState().getOpenidAndToken();
    const { data } = await getDeviceUsemapApi({ ...who, id: '101' });
    useRobotStore.getState().SET_BASE_INFO(data.mapinfo!);
    report(mode);
    await waitFor(() => expect(useRobotStore.getState().robotInfo?.id).toBe('101'));
  } else {
    sim.world.robotToken = 'valid';
    await openApp(sim, '/pages-locale/home');
    useApiConfigStore.setState({ hasHydrated: true });
    useRobotUser.setState({ token: 'valid', hasHydrated: true });
    await waitFor(() => expect(sim.sockets.map((socket) => socket.side)).toContain(side));
    router.push(page);
  }
  router.push(screen);
  await waitFor(() => expect(pathname()).toBe(screen.split('?')[0]));
}

const overlay = () => screen.UNSAFE_getByType(MapScene).props.overlayRaster?.imageSource.uri;

test.each(modes)('%s: a map is corrected, compared and saved', async (mode) => {
  await open(mode);
  await waitFor(() => {
    layOutMaps();
    expect(sceneManager.isImageSettled).toBe(true);
  });
  await press('Start');
  await sim.received.until(({ path }) => path === '/map/retouching');
  report(mode, 3.2);
  await screen.findByText('40%');
  report(mode, 10);
  await screen.findByText('Map Preview');
  expect(overlay()).toMatch(/11-corrected\.png\?v=\d+$/);
  await press('Original', 'tab' as 'button');
  await waitFor(() => expect(overlay()).toBeUndefined());
  await press('Save map');
  await waitFor(() => expect(pathname()).toBe(MODES[mode].page));
  expect(sim.world.maps[0]!.corrections).toBe(1);
});
