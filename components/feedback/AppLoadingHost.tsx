/*
 * Shows a card with a spinner over the window for as long as the loading store says so. The card
 * exists only while visible, and its back handler comes and goes with it.
 */
import { useEffect } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { useAppTranslation } from '@/locales';
import { pushBackHandler } from '@/platform/back';
import { type LoadingRequest, useAppLoadingStore } from '@/stores/feedback/loading';
import { layerStyles } from './layer-styles';

/**
 * Reads the two fields apart, so that a change elsewhere in the store draws nothing anew.
 */
export function AppLoadingHost() {
  const visible = useAppLoadingStore((state) => state.visible);
  // There may be no current loading, and then the card uses its own text.
  const title = useAppLoadingStore((state) => state.currentLoading?.title);
  return visible && <LoadingCard title={title} />;
}

/** Blocks the window, and the back key with it. */
function LoadingCard({ title }: LoadingRequest) {
  const { t } = useAppTranslation();
  // Takes the press and does nothing with it, so handlers registered earlier aren't reached. The
  // cleanup that the effect returns gives them the key back.
  useEffect(() => pushBackHandler('loading', () => true), []);
  return (
    <View accessibilityViewIsModal style={[layerStyles.window, styles.backdrop]}>
      <View accessibilityLiveRegion="polite" style={[styles.card, layerStyles.shadow]}>
        <ActivityIndicator size="large" color="#007AFF" />
        <ThemedText style={styles.title}>{title || t('t_loading')}</ThemedText>
      </View>
    </View>
  );
}

/**
 * Shares its zIndex with the alert, which is mounted later and so lies on top.
 */
const styles = StyleSheet.create({
  backdrop: {
    zIndex: 10000,
    padding: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(15, 23, 42, 0.28)',
  },
  card: {
    minWidth: 132,
    maxWidth: 320,
    paddingHorizontal: 24,
    paddingVertical: 22,
    gap: 12,
    alignItems: 'center',
    borderRadius: 16,
    backgroundColor: colors.white,
  },
  title: {
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    color: colors.ink,
    textAlign: 'center',
  },
});
