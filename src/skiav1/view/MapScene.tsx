import { useIsFocused } from 'expo-router';
import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { Easing, useAnimatedReaction, useDerivedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { SceneCanvas } from '../canvas/SceneCanvas';
import { DEFAULT_GRID_SPACING } from '../constants';
import { AnchorLayer } from '../layers/AnchorLayer';
import { GridLayer } from '../layers/GridLayer';
import { GridSpacingToggleButton } from '../layers/GridSpacingToggleButton';
import type { SceneClaim } from '../scene/claim';
import type { LiveOverlayScope } from '../scene/live-overlay-store';
import type { SceneManager } from '../scene/manager';
import { useMapStore, usePointStore } from '../scene/stores';
import type { OverlayRaster } from './BaseMap';
import { clearSelectionValues, createSceneEditState } from './edit-state';
import { getEditedLayer } from './edited-layer';
import { TouchSurface } from './TouchSurface';
import type { DeleteRequests } from './taps';
import { useSceneDrawing } from './use-scene-drawing';
import { useSceneTouch } from './use-scene-touch';

const FADE_IN = { duration: 240, easing: Easing.out(Easing.quad) };

interface Props extends DeleteRequests {
  manager: SceneManager;
  /** The newest claim of the screen around it: under this one editing ends with the view. */
  claim: RefObject<SceneClaim | null>;
  /** Called whenever a new map image has been fitted to the view, or given up. */
  onRasterReady?(): void;
  /** Called once, as soon as the view has a size. */
  onContainerReady?(): void;
  /** Screen points at the lower edge that lie under something else: the map is fitted above them. */
  coveredBelow?: number;
  /** Null shows nothing live. */
  liveOverlayScope?: LiveOverlayScope | null;
  /** Keep the record: a new one draws the map anew. */
  overlayRaster?: OverlayRaster | null;
}

/** The map of every screen: it draws the scene and edits it. Give it a new key to load a scene anew. */
export function MapScene({
  manager,
  claim,
  onRasterReady,
  onContainerReady,
  onRequestDeleteBusinessPoint,
  onRequestDeleteWall,
  coveredBelow = 0,
  liveOverlayScope = 'locale',
  overlayRaster,
}: Props) {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const isContainerReady = useRef(false);
  const [editState] = useState(createSceneEditState);
  const latest = useRef({ onRasterReady, onRequestDeleteBusinessPoint, onRequestDeleteWall });
  useLayoutEffect(() => {
    latest.current = { onRasterReady, onRequestDeleteBusinessPoint, onRequestDeleteWall };
  });
  const getRequests = useCallback((): DeleteRequests => latest.current, []);

  const editedLayer = getEditedLayer(
    useMapStore((state) => state.mode),
    usePointStore((state) => state.editMode),
  );
  const isFocused = useIsFocused();
  const gesture = useSceneTouch(manager, editState, getRequests, isFocused);
  const drawing = useSceneDrawing({
    manager,
    editState,
    editedLayer,
    overlayRaster,
    liveOverlayScope,
  });

  const gridVisible = useMapStore((state) => state.gridVisible);
  const gridSpacing = useMapStore((state) => state.gridSpacing);
  const anchorVisible = useMapStore((state) => state.anchorVisible);

  const { initialFitReady } = manager;
  const opacity = useDerivedValue<number>(() =>
    initialFitReady.get() ? withTiming(1, FADE_IN) : 0,
  );
  const notifyRasterReady = useCallback(() => {
    // Late, it may be about an image that the scene no longer has.
    if (manager.isImageSettled) latest.current.onRasterReady?.();
  }, [manager]);
  useAnimatedReaction(
    () => initialFitReady.get(),
    (isReady, wasReady) => {
      if (isReady && !wasReady) scheduleOnRN(notifyRasterReady);
    },
  );

  useEffect(() => () => claim.current?.run(() => manager.setMode('navigate')), [manager, claim]);
  useEffect(() => () => clearSelectionValues(editState), [editState]);

  // The manager fits the map to the view in front, not to one that was there before.
  useLayoutEffect(() => {
    if (isFocused) manager.setContainerSize(size, coveredBelow);
  }, [isFocused, manager, size, coveredBelow]);

  const handleLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout;
    setSize({ width, height });
    if (isFocused) manager.setContainerSize({ width, height }, coveredBelow);
    if (isContainerReady.current || width <= 0 || height <= 0) return;
    isContainerReady.current = true;
    onContainerReady?.();
  };

  const centerX = size.width / 2;
  const centerY = size.height / 2;
  return (
    <View style={styles.fill} onLayout={handleLayout}>
      <SceneCanvas
        view={manager}
        active={isFocused}
        claim={claim}
        opacity={opacity}
        {...drawing}
        screen={
          <>
            <GridLayer
              scale={manager.scale}
              {...size}
              centerX={centerX}
              centerY={centerY}
              gridSpacing={gridSpacing || DEFAULT_GRID_SPACING}
              visible={gridVisible && gridSpacing !== 0}
            />
            <AnchorLayer centerX={centerX} centerY={centerY} visible={anchorVisible} />
          </>
        }
      />
      <TouchSurface gesture={gesture} />
      {gridVisible && <GridSpacingToggleButton style={styles.gridButton} />}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  gridButton: { position: 'absolute', right: 12, bottom: 12, zIndex: 900 },
});
