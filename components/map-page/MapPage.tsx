/*
 * Draws one map with its actions and its form, and leaves to `mode` all that differs between the
 * fleet server and the robot. Editors open through `handOver`: a callback makes its checks and
 * returns the step that navigates, or nothing to stay. Commands take their addressee first, then
 * look for an obstacle, ask the user, read the present name and only then call the mode. The form
 * is open while `opening` holds a record.
 */
import { type Href, router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MapInfoView } from '@/components/map-info/MapInfoView';
import { type MapInfoValue, settleRecording } from '@/components/map-info/map-info';
import { MapPanel } from '@/components/map-scene/MapPanel';
import { tellFailure } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useAppCover } from '@/components/page/use-app-cover';
import { addressee } from '@/components/robot/command';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useHandOver } from '@/components/shell/use-hand-over';
import { useSingleFlight } from '@/lib/use-single-flight';
import { type TextKey, useAppTranslation } from '@/locales';
import { getLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import { confirmAppAlert, showAppAlert } from '@/stores/feedback/alert';
import { ActionPanel } from './ActionPanel';
import type { MapPageMode } from './mode';

/** One map, and all that can be done with it. */
export function MapPage({ mode }: { mode: MapPageMode }) {
  const { t } = useAppTranslation();
  // This is a hook although it is called through the mode, so the mode must stay the same while
  // the page is mounted.
  const map = mode.useMap();
  const [handOver] = useHandOver();
  const navigation = useNavigation();
  /** What the form began with, a record of its own for each opening; null while it is closed. */
  const [opening, setOpening] = useState<MapInfoValue | null>(null);

  /** Also what the user leaves alone goes out again, and somebody else may have changed it. */
  async function read() {
    try {
      return await map.read();
    } catch (error) {
      // The failure is told here and the result is undefined, at which the callers just stop.
      tellFailure(error);
    }
  }

  type Page =
    | 'point-edit'
    | 'planning-page'
    | 'shape-edit'
    | 'record-map'
    | 'map-retouch'
    | 'sketchpad';
  const go = (page: Page, params: Record<string, string | undefined> = { mapId: map.id }) => {
    // Comes before the push, so that the editor finds this map chosen when it opens.
    mode.select?.(map);
    router.push({ pathname: `${mode.path}/${page}`, params } as Href);
  };

  const open = (page: Page, isGuarded = true) =>
    handOver(async () => {
      // Without a map id nothing opens, even when the map is free or the page is not guarded.
      if ((!isGuarded || (await mode.isFree(map.id))) && map.id) return () => go(page);
    });

  const record = () =>
    handOver(async () => {
      if (!(await mode.isFree(map.id))) return;
      const info = await read();
      if (!info) return;
      const mapName = await mode.nextName(info, map.robotId);
      if (mapName === undefined) return;
      return () => {
        // Settled only after every check has passed, so a refusal leaves nothing behind. The new
        // name replaces the one read, 'Lobby_Increment002' for instance.
        settleRecording(mode.overlay, { ...info, mapName }, true);
        go('record-map', { originMapId: map.id });
      };
    });

  const correct = () =>
    handOver(async (ask) => {
      const params = await mode.openCorrection(map, ask);
      // Empty params also open the page; only undefined, after a declined question, stays.
      if (params) return () => go('map-retouch', params);
    });

  // Called before the first await, so the command stays bound to the robot for which the button
  // was pressed.
  const toRobot = () => addressee(mode.overlay, map.robotId);

  /** The map under its present name, unless the user has changed his mind. */
  async function whenSure(message: TextKey) {
    // The name is read after the user agrees, as he may take his time. No id, a 'no' and a failed
    // read all end in undefined.
    const info = map.id && (await confirmAppAlert({ title: 't_tip', message })) && (await read());
    return info ? { ...map, name: info.mapName } : undefined;
  }

  async function use() {
    const to = toRobot();
    const obstacle = mode.whyNotUsed(map);
    if (obstacle) return mode.refuse(obstacle);
    const named = await whenSure('t_map_page_confirm_use_map_message');
    if (!named) return;
    const { getState, setState } = getLiveOverlayStore(mode.overlay);
    const { lastReported } = getState();
    const isUsed = await mode.use(to, named);
    // Where the robot stood on its former map is no place on this one.
    if (isUsed && getState().lastReported === lastReported) setState({ lastReported: null });
  }

  async function setReturnMap() {
    const to = toRobot();
    if (map.isReturnMap) return mode.refuse('t_map_page_return_map_already_set_message');
    const named = await whenSure('t_map_page_confirm_set_return_map_message');
    if (named) await mode.setReturnMap(to, named);
  }

  const [openForm, isOpening] = useSingleFlight(() =>
    handOver(async () => {
      const info = await read();
      if (info) return () => setOpening(info);
    }),
  );
  useAppCover(isOpening);

  async function save(info: MapInfoValue) {
    // The user may close the form meanwhile, and open it again.
    const close = () => setOpening((current) => (current === opening ? null : current));
    const message = await map.save(info);
    // Undefined is a refusal and keeps the form open for another try. An empty message is a
    // success without words and gets the default text below.
    if (message === undefined) return;
    // On another screen the alert would be out of place, so the form closes silently.
    if (!navigation.isFocused()) return close();
    showAppAlert({
      title: 't_save_success',
      message: message || 't_map_page_map_info_updated',
      actions: [{ key: 'confirm', label: 't_text_common_confirm', onPress: close }],
    });
  }

  // While the scene has no map, the panel shows how the search for one stands, or a failure where
  // the mode has no search.
  return (
    <CommonPage dismissKeyboardOnPress={false}>
      {/* Else a finger that moves the map leaves the page. */}
      <SwipeBack enabled={false} />
      <NavBar title={t('t_map_manage')} />
      <View style={styles.map}>
        {map.scene.hasMap ? (
          <MapPanel scene={map.scene} mapName={map.name} onPressName={openForm} />
        ) : (
          <StatePanel
            of={map.search ?? { state: 'failed' }}
            failedTitle={t('t_record_plan_map_load_failed')}
            compact
          />
        )}
      </View>
      <ActionPanel
        map={map}
        onPoints={() => open('point-edit')}
        onPlans={() => open('planning-page', mode.guardsPlans)}
        onZones={() => open('shape-edit')}
        onRecord={record}
        onCorrect={correct}
        onSketch={mode.canSketch ? () => open('sketchpad') : undefined}
        onUse={use}
        onSetReturnMap={setReturnMap}
      />
      <MapInfoView
        visible={opening !== null}
        value={opening ?? undefined}
        floorLength={mode.floorLength}
        onClose={() => setOpening(null)}
        onSave={save}
      />
    </CommonPage>
  );
}

const styles = StyleSheet.create({ map: { flex: 1, minHeight: 160 } });
