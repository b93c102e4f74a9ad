/*
 * Turns the state of a load into an icon or spinner, a title, an optional description and an
 * optional button. One element serves loading, failed and empty, so the panel stays mounted as the
 * state moves between them. Callers can replace the texts for failed and empty, while the one for
 * loading is fixed.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import type { LoadStatus } from './use-load';

interface StatePanelProps {
  /** What `useLoad` gives, or that alone which counts. */
  of: Pick<LoadStatus, 'state'> & Partial<Pick<LoadStatus, 'reason' | 'reload'>>;
  /**
   * Left undefined, the titles fall back to translated defaults. An empty string is not replaced.
   */
  failedTitle?: string;
  emptyTitle?: string;
  emptyDescription?: string;
  /** What can be done about it. */
  emptyAction?: { title: string; onPress: () => unknown };
  /** Stands in a small part of the page. */
  compact?: boolean;
}

/** Stands in the place of content that loads, failed to load or is empty; nothing once it is there. */
export function StatePanel({
  of: { state, reason = '', reload },
  failedTitle,
  emptyTitle,
  emptyDescription = '',
  emptyAction,
  compact = false,
}: StatePanelProps) {
  const { t } = useAppTranslation();
  // Stands after the translation hook, which must run on each render whatever the state is.
  if (state === 'ready') return null;
  // "ready" has already returned, so these three keys cover what is left. The reason of a failure
  // is shown as its description; an empty description draws no line.
  const [title, description] = {
    loading: [t('t_loading'), ''],
    failed: [failedTitle ?? t('t_message_alert_load_failed'), reason],
    empty: [emptyTitle ?? t('t_no_data'), emptyDescription],
  }[state];
  const retry = reload && { title: t('t_common_reload'), onPress: reload };
  // An empty list offers its own action or none, even if `reload` is given. Loading gets the retry
  // button as well, but hidden, so that it stays mounted from one failure to the next. Without
  // `reload` neither has a button.
  const action = state === 'empty' ? emptyAction : retry;
  return (
    <View
      accessibilityLiveRegion="polite"
      aria-busy={state === 'loading'}
      style={[styles.panel, compact && styles.compact]}
    >
      <View aria-hidden style={styles.tile}>
        {state === 'loading' ? (
          <ActivityIndicator size="small" color={colors.tint} />
        ) : (
          <Ionicons
            name={state === 'failed' ? 'alert-circle-outline' : 'file-tray-outline'}
            size={26}
            color={designTokens.TEXT_COLOR_SECONDARY}
          />
        )}
      </View>
      <ThemedText style={designTokens.PAGE_STATE_TITLE_TEXT_STYLE}>{title}</ThemedText>
      {description !== '' && (
        <ThemedText style={designTokens.PAGE_STATE_DESCRIPTION_TEXT_STYLE}>
          {description}
        </ThemedText>
      )}
      {action && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={action.title}
          onPress={() => action.onPress()}
          style={({ pressed }) => [
            styles.action,
            pressed && designTokens.PRESSED_FEEDBACK_STYLE,
            // It stays the same button for whoever presses again after the next failure.
            state === 'loading' && styles.hidden,
          ]}
        >
          <ThemedText style={designTokens.PAGE_RETRY_BUTTON_TEXT_STYLE}>{action.title}</ThemedText>
        </Pressable>
      )}
    </View>
  );
}

/**
 * `compact` comes after `panel` in the style array and so overrides its height of 320 and its
 * padding. `hidden` takes the button out of the layout, not just out of sight.
 */
const styles = StyleSheet.create({
  panel: {
    flexGrow: 1,
    minHeight: 320,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    padding: 24,
  },
  compact: { minHeight: 0, padding: 12 },
  tile: {
    width: 56,
    height: 56,
    marginBottom: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    backgroundColor: designTokens.STATE_SURFACE_VIEW_STYLE.backgroundColor,
  },
  action: {
    minWidth: 120,
    minHeight: 44,
    marginTop: 8,
    paddingHorizontal: 20,
    paddingVertical: 10,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: colors.tint,
  },
  hidden: { display: 'none' },
});
