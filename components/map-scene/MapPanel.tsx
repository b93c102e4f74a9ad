import { type ComponentProps, memo, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import Animated, { FadeOut } from 'react-native-reanimated';
import { ThemedText } from '@/components/theme/ThemedText';
import { MapNameComp } from '@/components/widgets/MapNameComp';
import { useAppTranslation } from '@/locales';
import { sceneManager } from '@/src/skiav1/scene/manager';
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
  /** The loading card leaves the children free. */
  isCardBelow?: boolean;
  /** Over the map. */
  children?: ReactNode;
}

/** The map of a screen, which fills its parent. */
export const MapPanel = memo(
  ({
    scene,
    mapName,
    onPressName,
    nameIcon,
    isLoading = scene.isLoading,
    loadingText,
    isCardBelow = false,
    children,
    ...view
  }: MapPanelProps) => {
    const card = isLoading && <LoadingCard text={loadingText} />;
    const { key, ...ofScene } = scene.view;
    return (
      <View style={styles.panel}>
        {scene.isReady && <MapScene key={key} manager={sceneManager} {...ofScene} {...view} />}
        {mapName !== undefined && (
          <MapNameComp
            mapName={mapName || '-'}
            onPressEditMapInfo={onPressName}
            actionIconName={nameIcon}
          />
        )}
        {isCardBelow && card}
        {children}
        {!isCardBelow && card}
      </View>
    );
  },
);

function LoadingCard({ text }: { text?: string }) {
  const { t } = useAppTranslation();
  return (
    <Animated.View exiting={FadeOut.duration(220)} style={styles.cover}>
      <View aria-busy accessibilityLiveRegion="polite" style={styles.card}>
        <ActivityIndicator size="large" color="#007AFF" />
        <ThemedText style={styles.text}>{text ?? t('t_map_loading')}</ThemedText>
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, minHeight: 0, overflow: 'hidden', backgroundColor: '#E5E7EB' },
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(247, 249, 252, 0.72)',
  },
  card: {
    minWidth: 188,
    maxWidth: 248,
    paddingHorizontal: 24,
    paddingVertical: 20,
    gap: 12,
    alignItems: 'center',
    borderRadius: 16,
    backgroundColor: '#FFFFFF',
    boxShadow: '0 2px 6px rgba(17, 24, 39, 0.08)',
  },
  text: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: '#111827', textAlign: 'center' },
});
