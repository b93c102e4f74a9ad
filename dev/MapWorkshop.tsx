/*
 * Shows the map canvas with generated content, chosen by the address's parameters. One effect
 * fills the scene manager with a floor image and graphics, another feeds robot positions to the
 * overlay store. The base map reads its image back from the map store and reports the loaded size
 * to the manager. The view's own size goes from the layout event both to the manager and to the
 * layers fixed to the screen.
 */
import { useLocalSearchParams } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { Easing, type SharedValue, useDerivedValue, withTiming } from 'react-native-reanimated';
import { SceneCanvas } from '@/src/skiav1/canvas/SceneCanvas';
import { DEFAULT_GRID_SPACING } from '@/src/skiav1/constants';
import { AnchorLayer } from '@/src/skiav1/layers/AnchorLayer';
import { CleanAreaOverlayLayer } from '@/src/skiav1/layers/CleanAreaOverlayLayer';
import { GridLayer } from '@/src/skiav1/layers/GridLayer';
import { GridSpacingToggleButton } from '@/src/skiav1/layers/GridSpacingToggleButton';
import { RasterLayer } from '@/src/skiav1/layers/RasterLayer';
import { UnselectedShapes } from '@/src/skiav1/layers/ShapesLayer';
import { LiveOverlayLayer } from '@/src/skiav1/overlay/LiveOverlayLayer';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useMapStore } from '@/src/skiav1/scene/stores';
import { useLiveOverlayStore } from '@/stores/live-overlay-store';
import { drawFloor } from './floor-image';
import { createLargeScene } from './large-scene';
import { StoredPlans, StoredPoints } from './StoredItems';
import { useViewGestures } from './use-view-gestures';

/**
 * The map by itself, to look at and to measure.
 *   ?scene=large   a large building (otherwise small generated plans)
 *   &robot         a robot drives round and reports ten times a second
 */
export function MapWorkshop() {
  const { scene, robot } = useLocalSearchParams<{ scene?: string; robot?: string }>();
  const [size, setSize] = useState({ width: 0, height: 0 });
  const gesture = useViewGestures(sceneManager);

  useEffect(() => {
    loadScene(scene);
  }, [scene]);
  // Compares with undefined because a bare &robot arrives as an empty string, which is falsy. The
  // function that driveRobot returns stops its timer and serves as the effect's cleanup.
  useEffect(() => (robot === undefined ? undefined : driveRobot()), [robot]);

  // Keeps one identity across renders, so a new size or grid setting doesn't hand the canvas a new
  // function. It can do without dependencies because it uses nothing from the component but the
  // scale it is given.
  const still = useCallback(
    (scale: SharedValue<number>) => (
      <>
        <BaseMap />
        <CleanAreaOverlayLayer />
        <UnselectedShapes />
        <StoredPlans />
        <StoredPoints scale={scale} />
      </>
    ),
    [],
  );
  const { initialFitReady } = sceneManager;
  // Keeps the map invisible until its first fit is ready, then fades it in over 240 ms. If the
  // flag falls back to false, the opacity drops to 0 at once.
  const opacity = useDerivedValue<number>(() =>
    initialFitReady.get() ? withTiming(1, { duration: 240, easing: Easing.out(Easing.quad) }) : 0,
  );
  const gridVisible = useMapStore((state) => state.gridVisible);
  // A spacing of 0 hides the grid. The layer then still gets the default spacing, so it doesn't
  // have to cope with a zero.
  const gridSpacing = useMapStore((state) => state.gridSpacing);

  // The inner view must not be collapsed, as the gesture detector needs a native view to attach
  // to.
  return (
    <View
      style={styles.fill}
      onLayout={({ nativeEvent: { layout } }) => {
        // Kept in state because the grid and the anchor need a render to follow it: a view of 400
        // by 300 puts the anchor at 200, 150.
        setSize(layout);
        sceneManager.setContainerSize(layout);
      }}
    >
      <GestureDetector gesture={gesture}>
        <View style={styles.fill} collapsable={false}>
          <SceneCanvas
            view={sceneManager}
            opacity={opacity}
            still={still}
            live={(scale) => <LiveOverlayLayer scale={scale} />}
            screen={
              <>
                <GridLayer
                  scale={sceneManager.scale}
                  {...size}
                  gridSpacing={gridSpacing || DEFAULT_GRID_SPACING}
                  visible={gridVisible && gridSpacing !== 0}
                />
                <AnchorLayer centerX={size.width / 2} centerY={size.height / 2} />
              </>
            }
          />
        </View>
      </GestureDetector>
      {gridVisible && <GridSpacingToggleButton style={styles.button} />}
    </View>
  );
}

function BaseMap() {
  // Subscribing here rather than in the parent means that a new image renders this component
  // alone.
  const imageSource = useMapStore((state) => state.imageSource);
  const origin = useMapStore((state) => state.mapOrigin);
  const filterMode = useMapStore((state) => state.filterMode);
  const onImageLoaded = useCallback(
    (width: number, height: number) => sceneManager.setRasterImageSize(width, height, imageSource),
    [imageSource],
  );
  const onImageFailed = useCallback(
    () => sceneManager.setRasterImageFailed(imageSource),
    [imageSource],
  );
  return (
    <RasterLayer
      imageSource={imageSource}
      origin={origin}
      filterMode={filterMode}
      onImageLoaded={onImageLoaded}
      onImageFailed={onImageFailed}
    />
  );
}

async function loadScene(name?: string) {
  // Drawn before anything is disposed of, so the previous scene stays up while the floor is being
  // made.
  const uri = await drawFloor();
  sceneManager.disposeScene();
  sceneManager.setSceneImageSource({ uri });
  if (name === 'large') {
    const { zones, plans, areaPathGroups, points } = createLargeScene();
    sceneManager.setGraphics(zones);
    sceneManager.setPlanningGraphics(plans);
    sceneManager.setPlanningAreaPathGroups(areaPathGroups);
    sceneManager.setBusinessPoints(points);
  } else {
    sceneManager.loadRandomPlanningScene();
  }
}

/** Once round in a minute. */
function driveRobot() {
  const timer = setInterval(() => {
    const now = Date.now();
    // One turn takes 60,000 ms. A quarter of a minute past the full minute gives x = 1000 and y =
    // -250, with a heading of half a turn, leaving whole turns aside. The added quarter turn makes
    // the robot face roughly along its ellipse.
    const angle = (now / 60_000) * 2 * Math.PI;
    useLiveOverlayStore.getState().upsertRobots([
      {
        id: 'robot',
        mapId: '',
        x: 1000 + 700 * Math.cos(angle),
        y: -750 + 500 * Math.sin(angle),
        angle: angle + Math.PI / 2,
        imageKey: '',
        visible: true,
        version: now,
        updatedAt: now,
      },
    ]);
  }, 100);
  return () => clearInterval(timer);
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  button: { position: 'absolute', right: 12, bottom: 12, zIndex: 900 },
});
