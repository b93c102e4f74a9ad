/*
 * Embeds the map view under a bar of buttons that switch its mode or load it anew, and publishes
 * counters and helpers for runs in a browser. One effect claims the scene, empties the manager and
 * fills it as the address asks. Whatever happens later, the arrival of the floor image and the
 * final disposal, goes through the claim taken at the start. The mode on show is read from the map
 * store, not kept here.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Pressable } from '@/components/widgets/Pressable';
import type { SceneMode } from '@/src/skiav1/graphics/types';
import { claimScene, type SceneClaim } from '@/src/skiav1/scene/claim';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { isStaticPlanningMode } from '@/src/skiav1/scene/modes';
import {
  useMapStore,
  usePlanningStaticLayerStore,
  usePlanningStore,
} from '@/src/skiav1/scene/stores';
import { MapScene } from '@/src/skiav1/view/MapScene';
import { AlertBox } from './AlertBox';
import { countAlive } from './count-alive';
import { driveRobot } from './drive-robot';
import { createEditScene, EDIT_FLOOR } from './edit-scene';
import { drawFloor, FLOOR } from './floor-image';
import { fillScene, replaceAll } from './full-scene';
import { createLargeScene } from './large-scene';
import { HALL_FLOOR, showRunningPlan } from './running-plan';
import { useWheel } from './use-wheel';

/**
 * The buttons follow this order. The type rejects an unknown mode but doesn't notice a missing
 * one.
 */
const MODES: SceneMode[] = [
  'navigate',
  'select',
  'editVertex',
  'selectPoint',
  'editPoint',
  'selectPlanning',
  'selectStaticPlanning',
  'editPlanning',
];

/** What the runs in the browser ask and count. */
export const workshop = {
  router,
  sceneManager,
  fillScene,
  replaceAll,
  countAlive,
  rasterReady: 0,
  containerReady: 0,
};
// The page gets this very object, so the counters it reads go on rising.
Object.assign(globalThis, { workshop });

/**
 * The map view as screens embed it, in every mode.
 *   ?scene=large   a large building (otherwise one of everything that can be edited)
 *   ?scene=plan    a hall in which a robot is at work
 *   ?scene=empty   nothing
 *   &robot         a robot drives through the large building, or the hall
 *   &browser       drawn as browsers do it, not as phones
 *   &mode=select   the mode to begin in
 */
export function SceneWorkshop() {
  const params = useLocalSearchParams<{ scene?: string; mode?: SceneMode; robot?: string }>();
  // The number gives each reload a new key for the view. The mode is the one to begin in after
  // that load, not the current one.
  const [load, setLoad] = useState({ number: 0, mode: params.mode ?? 'navigate' });
  const mode = useMapStore((state) => state.mode);
  const claim = useRef<SceneClaim>(null);
  useWheel(sceneManager.view);

  useEffect(() => {
    // The constant matters: the image and the cleanup use this run's claim, even after a later run
    // has put another into the ref.
    const own = claimScene();
    claim.current = own;
    sceneManager.disposeScene();
    // An empty scene ends here, with no image, no mode set and no cleanup.
    if (params.scene === 'empty') return;
    // Drawing is asynchronous, so the image comes after the graphics and perhaps after this effect
    // has been cleaned up; hence the claim around the setter.
    const show = (floor: typeof FLOOR) =>
      drawFloor(floor).then((uri) => own.run(() => sceneManager.setSceneImageSource({ uri })));
    if (params.scene === 'plan') {
      showRunningPlan();
      show(HALL_FLOOR);
      return () => own.run(() => sceneManager.disposeScene());
    }
    // One flag picks both the content and the floor, which have to belong together.
    const isLarge = params.scene === 'large';
    const scene = isLarge ? createLargeScene() : createEditScene();
    sceneManager.setGraphics(scene.zones);
    sceneManager.setBusinessPoints(scene.points);
    sceneManager.setPlanningGraphics(scene.plans);
    sceneManager.setPlanningAreaPathGroups(scene.areaPathGroups);
    // Takes the mode of the load. A mode button changes only the store, so it doesn't run this
    // effect and rebuild the scene.
    sceneManager.setMode(load.mode);
    show(isLarge ? FLOOR : EDIT_FLOOR);
    return () => own.run(() => sceneManager.disposeScene());
  }, [params.scene, load]);

  // Presence is what counts, as a bare &robot has an empty value.
  const hasRobot = params.robot !== undefined;
  useEffect(() => (hasRobot ? driveRobot() : undefined), [hasRobot]);

  // Reload saves the mode in use and raises the number. The new key mounts MapScene afresh, and
  // the new state object runs the loading effect again.
  return (
    <View style={styles.fill}>
      <ScrollView horizontal style={styles.bar} contentContainerStyle={styles.buttons}>
        <Button
          label="Reload"
          onPress={() => setLoad(({ number }) => ({ number: number + 1, mode }))}
        />
        {MODES.map((name) => (
          <Button key={name} label={name} isOn={name === mode} onPress={() => switchMode(name)} />
        ))}
      </ScrollView>
      <MapScene
        key={load.number}
        manager={sceneManager}
        claim={claim}
        onRasterReady={() => {
          workshop.rasterReady += 1;
        }}
        onContainerReady={() => {
          workshop.containerReady += 1;
        }}
      />
      <AlertBox />
    </View>
  );
}

/** The plans to choose from are those that can be edited otherwise. */
function switchMode(mode: SceneMode) {
  // Both stores are read before anything changes, so the lists moved below are those from before
  // the switch.
  const { graphics, areaPathGroups } = usePlanningStore.getState();
  const chosen = usePlanningStaticLayerStore.getState();
  sceneManager.setMode(mode);
  // Moves the plans between two layers. With three plans, entering a static planning mode puts the
  // three into the static layer and empties the other; leaving brings them back. The length tests
  // keep a switch between two modes of the same kind from overwriting the plans with an empty
  // list.
  if (isStaticPlanningMode(mode) && graphics.length > 0) {
    sceneManager.setStaticPlanningLayerGraphics(graphics);
    sceneManager.setStaticPlanningLayerAreaPathGroups(areaPathGroups);
    sceneManager.setPlanningGraphics([]);
    sceneManager.setPlanningAreaPathGroups([]);
  } else if (!isStaticPlanningMode(mode) && chosen.graphics.length > 0) {
    sceneManager.setPlanningGraphics(chosen.graphics);
    sceneManager.setPlanningAreaPathGroups(chosen.areaPathGroups);
    sceneManager.clearStaticPlanningLayer();
  }
}

interface ButtonProps {
  label: string;
  isOn?: boolean;
  onPress(): void;
}

const Button = ({ label, isOn = false, onPress }: ButtonProps) => (
  <Pressable role="button" onPress={onPress} style={[styles.button, isOn && styles.on]}>
    <Text style={isOn && styles.onText}>{label}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  bar: { flexGrow: 0 },
  buttons: { gap: 6, padding: 6 },
  button: { padding: 10, borderRadius: 8, backgroundColor: '#E4E8EE' },
  on: { backgroundColor: '#3978F6' },
  onText: { color: '#FFFFFF' },
});
