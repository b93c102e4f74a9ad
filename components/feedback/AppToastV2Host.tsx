/*
 * Draws the toasts of the store in two layers over the window: at most two from the 'ws' channel
 * at the top, and a single one from the other channels near the bottom. Both picks are worked out
 * afresh in each render from one reversed copy, so nothing is kept here. Closing a notice goes
 * through dismissAppToastV2 back to the store, whose next list decides what is drawn.
 */
import { useEffect } from 'react';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useFramedScale } from '@/components/theme/letters';
import { announce } from '@/platform/announce';
import { dismissAppToastV2, useToastV2Store } from '@/stores/feedback/toasts';
import { CompactToast } from './CompactToast';
import { layerStyles } from './layer-styles';
import { SlidingView } from './SlidingView';
import { ToastRow } from './ToastRow';

/** A robot's notices at the top of the window, everything else as one small card near the bottom. */
export function AppToastV2Host() {
  const insets = useSafeAreaInsets();
  // The spread makes a copy first, as reverse() works in place and would turn round the store's
  // own array. The order relies on new toasts being added at the end.
  const newestFirst = [...useToastV2Store((state) => state.toasts)].reverse();
  // With A, B and C from 'ws' in the store, C and B are shown; A follows once one of them is gone.
  const notices = newestFirst.filter((toast) => toast.channel === 'ws').slice(0, 2);
  const message = newestFirst.find((toast) => toast.channel !== 'ws');
  const stops = useToastV2Store((state) => state.stops);
  // The tallest stop counts, not their sum: heights 40 and 64 at a scale of 1.5 lift the card by
  // 96. The leading 0 is for an empty list, where Math.max would give -Infinity.
  const lift = Math.max(0, ...stops.map(({ height }) => height)) * useFramedScale();
  // Without a dependency list this runs after each render, so announce gets a toast that is still
  // on show again, as the same store entry.
  useEffect(() => {
    for (const notice of notices) announce(notice, notice.title, notice.description);
    if (message) announce(message, message.title);
  });

  return (
    <>
      <View style={[styles.notices, layerStyles.takesTouchesOnCardsOnly, { top: insets.top + 12 }]}>
        {notices.map((toast) => (
          <SlidingView key={toast.id} from="top" style={styles.notice}>
            <ToastRow
              type={toast.type}
              realtime
              badge="square"
              title={toast.title}
              description={toast.description}
              onClose={toast.dismissible ? () => dismissAppToastV2(toast.id) : undefined}
            />
          </SlidingView>
        ))}
      </View>
      <KeyboardAvoidingView
        behavior="padding"
        style={[layerStyles.window, layerStyles.letsTouchesThrough, styles.messages]}
      >
        {message && (
          <SlidingView
            key={message.id}
            from="bottom"
            style={{ marginBottom: Math.max(insets.bottom, 0) + 30 + lift }}
          >
            <CompactToast title={message.title} busy={message.type === 'loading'} />
          </SlidingView>
        )}
      </KeyboardAvoidingView>
    </>
  );
}

const styles = StyleSheet.create({
  notices: {
    position: 'absolute',
    left: 12,
    right: 12,
    zIndex: 9999,
    alignItems: 'center',
    gap: 12,
  },
  notice: { width: '100%', maxWidth: 420 },
  messages: { zIndex: 9999, alignItems: 'center', justifyContent: 'flex-end' },
});
