/*
 * Shows a title and a message from the store in a card at the top of the window. It has no button
 * and no back handler of its own, so it goes when the store hides it.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { useAppPermissionPromptStore } from '@/stores/feedback/permission-prompt';
import { layerStyles } from './layer-styles';

export function AppPermissionPromptHost() {
  const insets = useSafeAreaInsets();
  const visible = useAppPermissionPromptStore((state) => state.visible);
  const prompt = useAppPermissionPromptStore((state) => state.currentPrompt);
  // Both are checked, as the texts below are read from the prompt without a fallback.
  if (!visible || !prompt) return null;
  // The layer spans the window but lets touches through, so the app below stays usable. The top
  // inset keeps the card clear of the status bar.
  return (
    <View style={[layerStyles.window, layerStyles.letsTouchesThrough, styles.layer]}>
      <View
        accessibilityLiveRegion="polite"
        style={[styles.card, layerStyles.shadow, { marginTop: insets.top + 12 }]}
      >
        <ThemedText style={styles.title}>{prompt.title}</ThemedText>
        <ThemedText style={styles.message}>{prompt.message}</ThemedText>
      </View>
    </View>
  );
}

/**
 * Lies above the toasts at 9998 and below the loading card and alerts at 10000.
 */
const styles = StyleSheet.create({
  layer: { zIndex: 9999, alignItems: 'center', paddingHorizontal: 16 },
  card: {
    width: '100%',
    maxWidth: 420,
    paddingHorizontal: 16,
    paddingVertical: 14,
    gap: 4,
    borderWidth: 1,
    borderRadius: 8,
    borderColor: 'rgba(15, 23, 42, 0.08)',
    backgroundColor: colors.white,
  },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '700', color: colors.ink },
  message: { fontSize: 12, lineHeight: 18, color: '#4B5563' },
});
