import Ionicons from '@expo/vector-icons/Ionicons';
import {
  type ComponentProps,
  createContext,
  memo,
  type ReactNode,
  useEffect,
  useState,
} from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { colors } from '@/components/theme/colors';
import { useFramedScale } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { MapNameComp } from '@/components/widgets/MapNameComp';
import { Pressable } from '@/components/widgets/Pressable';
import { hearHold } from '@/components/widgets/press-rule';
import { useAppTranslation } from '@/locales';
import { pushBackHandler } from '@/platform/back';
import { touchListeners } from '@/platform/touches';
import { CANVAS_COLOR } from '@/src/skiav1/canvas/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useMapStore } from '@/src/skiav1/scene/stores';
import { MapScene } from '@/src/skiav1/view/MapScene';
import type { MapSceneState } from './use-map-scene';

type ViewProps = ComponentProps<typeof MapScene>;

interface MapPanelProps extends Omit<ViewProps, 'manager' | keyof MapSceneState['view']> {
  scene: MapSceneState;
  /** On a card in the corner; without it there is none. */
  mapName?: string;
  onPressName?(): void;
  nameIcon?: ComponentProps<typeof MapNameComp>['actionIconName'];
  /** Whether the loading card covers the map: while the scene loads, unless the screen says so. */
  isLoading?: boolean;
  loadingText?: string;
  /** Asks which map to show, where nobody could say. */
  onReload?(): void;
  /** The loading card leaves the children free. */
  isCardBelow?: boolean;
  /** How far down the children cover its head, in px; the name's card does so by itself. */
  coveredHead?: number;
  /** Over the map. */
  children?: ReactNode;
}

const FADE_MS = 220;
/** So far down reaches a card in the upper left corner, px. */
export const CORNER_FOOT = 60;

/** Whether the loading card lies over the map, and over the robot on it. */
export const MapCovered = createContext(false);

/** The map of a screen, which fills its parent. */
export const MapPanel = memo(
  ({
    scene,
    mapName,
    onPressName,
    nameIcon,
    isLoading = scene.isLoading,
    loadingText,
    onReload,
    isCardBelow = false,
    coveredHead = mapName === undefined ? 0 : CORNER_FOOT,
    children,
    ...view
  }: MapPanelProps) => {
    const card = <LoadingCard isShown={isLoading} text={loadingText} />;
    const { key, ...ofScene } = scene.view;
    const isImageFailed = useMapStore((state) => state.isImageFailed);
    const reload = scene.isReady && isImageFailed ? scene.reloadImage : onReload;
    return (
      <View style={styles.panel}>
        {scene.isReady && (
          <View style={styles.scene} {...touchListeners({ begin: hearHold })}>
            <MapScene key={key} manager={sceneManager} {...ofScene} {...view} />
          </View>
        )}
        {mapName !== undefined && (
          <MapNameComp
            mapName={mapName || '-'}
            onPressEditMapInfo={onPressName}
            actionIconName={nameIcon}
          />
        )}
        {reload && !isLoading && (
          <FailedMap top={Math.max(16, coveredHead + 8)} onReload={reload} />
        )}
        {isCardBelow && card}
        <MapCovered value={isLoading}>{children}</MapCovered>
        {!isCardBelow && card}
      </View>
    );
  },
);

interface FailedMapProps {
  top: number;
  onReload: () => void;
}

/** Says why there is no floor, though there may be zones and points; a press loads it again. */
function FailedMap({ top, onReload }: FailedMapProps) {
  const { t } = useAppTranslation();
  // Leaves room for the buttons at the other edge.
  const right = 100 * useFramedScale();
  return (
    <View style={[styles.failed, { top, right }]}>
      <Pressable
        accessibilityRole="button"
        hitSlop={6}
        onPress={onReload}
        style={fading(styles.failedCard)}
      >
        <ThemedText isFramed style={styles.failedText}>
          {t('t_record_plan_map_load_failed')}
        </ThemedText>
        <Ionicons name="refresh" size={16} color={designTokens.TEXT_COLOR_SECONDARY} />
      </Pressable>
    </View>
  );
}

/** There at once, and fading out. */
function LoadingCard({ isShown, text }: { isShown: boolean; text?: string }) {
  const { t } = useAppTranslation();
  const [isThere, setThere] = useState(isShown);
  if (isShown && !isThere) setThere(true);
  // It lies over the robot, too; the back key still leaves the page.
  useEffect(() => (isShown ? pushBackHandler('loading', () => false) : undefined), [isShown]);
  useEffect(() => {
    if (isShown) return;
    const timer = setTimeout(() => setThere(false), FADE_MS);
    return () => clearTimeout(timer);
  }, [isShown]);
  return (
    isThere && (
      <Animated.View style={[styles.cover, fade, !isShown && styles.fading]}>
        <View aria-busy accessibilityLiveRegion="polite" style={styles.card}>
          <ActivityIndicator size="large" color="#007AFF" />
          <ThemedText style={styles.text}>{text ?? t('t_map_loading')}</ThemedText>
        </View>
      </Animated.View>
    )
  );
}

/** No style sheet: in a browser that would lose the milliseconds. */
const fade = {
  opacity: 1,
  transitionProperty: 'opacity',
  transitionDuration: FADE_MS,
} as const;

const styles = StyleSheet.create({
  panel: { flex: 1, minHeight: 0, overflow: 'hidden', backgroundColor: CANVAS_COLOR },
  scene: { flex: 1 },
  failed: {
    position: 'absolute',
    left: 16,
    alignItems: 'flex-start',
    pointerEvents: 'box-none',
  },
  failedCard: {
    minHeight: 32,
    paddingHorizontal: 12,
    paddingVertical: 6,
    gap: 8,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 16,
    backgroundColor: 'rgba(255, 255, 255, 0.96)',
  },
  failedText: {
    flexShrink: 1,
    fontSize: 13,
    lineHeight: 18,
    color: designTokens.TEXT_COLOR_SECONDARY,
  },
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(247, 249, 252, 0.72)',
  },
  fading: { opacity: 0, pointerEvents: 'none' },
  card: {
    minWidth: 188,
    maxWidth: 248,
    paddingHorizontal: 24,
    paddingVertical: 20,
    gap: 12,
    alignItems: 'center',
    borderRadius: 16,
    backgroundColor: colors.white,
    boxShadow: '0 2px 6px rgba(17, 24, 39, 0.08)',
  },
  text: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: colors.ink, textAlign: 'center' },
});
