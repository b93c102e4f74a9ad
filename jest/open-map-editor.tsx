import { screen, waitFor } from '@testing-library/react-native';
import type { Simulators } from '@/simulator';
import { robotRecord } from '@/simulator/fleet/device';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { useRobotStore } from '@/stores';
import { useLocaleRobotStore } from '@/stores/locale';
import { layOutMaps, openApp, pathname, press } from './open-app';

const PAGES = { cloud: '/map-page', locale: '/pages-locale/map-page?mapId=' };

export type EditorMode = keyof typeof PAGES;

/**
 * An editor of the Lobby's map, opened by its button on the map's page. The robot waits, and reports
 * nothing by itself. Ends without a word about the map: see `mapIsThere`.
 */
export async function openMapEditor(sim: Simulators, mode: EditorMode, name: string | RegExp) {
  sim.reset('idle');
  sim.world.live = false;
  const [robot] = sim.world.robots;
  if (mode === 'cloud') {
    await openApp(sim, PAGES.cloud, { account: 'demo' });
    useRobotStore.getState().SET_ROBOT_INFO(robotRecord(robot!, sim.world));
    await waitFor(() => expect(useRobotStore.getState().baseInfo).not.toBeNull());
  } else {
    await openApp(sim, `${PAGES.locale}11`, { onRobot: true });
    useLocaleRobotStore.getState().setRobotBaseInfo({ robotId: '101', robotMapId: '11' });
    useLocaleRobotStore.getState().updateRobotRealtime({ featureFlag: robot!.featureFlag });
    await mapIsThere();
  }
  await press(name);
  await waitFor(() => expect(pathname()).toMatch(/-edit$/));
}

/** The robot drives home on the Lobby's map, or stands again. */
export function driveHome(mode: EditorMode, isReturning: boolean) {
  const state = isReturning ? 3 : 1;
  const { robotInfo, SET_ROBOT_INFO } = useRobotStore.getState();
  if (mode === 'cloud') SET_ROBOT_INFO({ ...robotInfo!, robotStatus: state });
  else {
    useLocaleRobotStore.getState().setRobotBaseInfo({ robotMapId: '11' });
    useLocaleRobotStore.getState().updateRobotRealtime({ robotState: state });
  }
}

/** Waits for the map, and until the editor is not locked. */
export const mapIsThere = () =>
  waitFor(() => {
    layOutMaps();
    const isLocked = screen.queryByText('Loading...') !== null;
    expect([sceneManager.isImageSettled, isLocked]).toEqual([true, false]);
  });

/** The user taps the delete handle of the selected point on the map in front. */
export const tapDeleteHandle = (pointId: string) =>
  screen.UNSAFE_getAllByType(MapScene).at(-1)!.props.onRequestDeleteBusinessPoint?.(pointId);
