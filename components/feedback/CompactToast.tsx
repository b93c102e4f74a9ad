/*
 * Draws one title on a centred card, with a spinner above it while work runs. It keeps no state
 * and leaves the kind of content to ToastText, which also decides that an empty title draws no
 * text.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { ToastContent } from '@/stores/feedback/toasts';
import { ToastText } from './ToastRow';

interface CompactToastProps {
  title: ToastContent;
  /** Shows that work is running. */
  busy?: boolean;
  backgroundColor?: string;
  /**
   * Colours the spinner as well as the title, so both stay readable on a changed background.
   */
  textColor?: string;
  /**
   * Left out, the title wraps within the card's 280 points and is not cut.
   */
  numberOfLines?: number;
}

/** A short message on a small dark card. */
export const CompactToast = ({
  title,
  busy = false,
  backgroundColor = 'rgba(30, 30, 30, 0.8)',
  textColor = '#F8FAFC',
  numberOfLines,
}: CompactToastProps) => (
  <View accessibilityLiveRegion="polite" style={[styles.card, { backgroundColor }]}>
    {busy && <ActivityIndicator size="small" color={textColor} />}
    <ToastText
      content={title}
      numberOfLines={numberOfLines}
      style={[styles.title, { color: textColor }]}
    />
  </View>
);

const styles = StyleSheet.create({
  card: {
    minWidth: 80,
    maxWidth: 280,
    minHeight: 48,
    gap: 6,
    paddingHorizontal: 20,
    paddingVertical: 12,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
  },
  title: { fontSize: 15, lineHeight: 22, fontWeight: '600', textAlign: 'center' },
});
