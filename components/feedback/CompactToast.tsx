import { StyleSheet, View } from 'react-native';
import type { ToastContent } from '@/stores/feedback/toasts';
import { ToastText } from './ToastRow';

interface CompactToastProps {
  title: ToastContent;
  backgroundColor?: string;
  textColor?: string;
  numberOfLines?: number;
}

/** A short message on a small dark card. */
export const CompactToast = ({
  title,
  backgroundColor = 'rgba(30, 30, 30, 0.8)',
  textColor = '#F8FAFC',
  numberOfLines,
}: CompactToastProps) => (
  <View accessibilityLiveRegion="polite" style={[styles.card, { backgroundColor }]}>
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
    paddingHorizontal: 20,
    paddingVertical: 12,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
  },
  title: { fontSize: 15, lineHeight: 22, fontWeight: '600', textAlign: 'center' },
});
