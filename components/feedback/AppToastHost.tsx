/*
 * Sorts the items of the toast store into three places and draws those that have room. Items left
 * over stay in the store and can show once others are gone. A card announces its own texts, and
 * its close button removes the item by id.
 */
import { useEffect } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { announce } from '@/platform/announce';
import {
  type AppToastItem,
  dismissAppToast,
  useAppToastStore,
} from '@/stores/feedback/toast-layer';
import { contentOf } from '@/stores/feedback/toasts';
import { CompactToast } from './CompactToast';
import { layerStyles } from './layer-styles';
import { ToastRow } from './ToastRow';

/** One message in the middle, one notice of a robot at the top, up to four cards at the bottom. */
export function AppToastHost() {
  const items = useAppToastStore((state) => state.items);
  // Leaves 12 at both sides: a window of 390 gives 366, and a wide one stops at 460 above and 420
  // below.
  const room = useWindowDimensions().width - 24;
  const insets = useSafeAreaInsets();
  if (!items.length) return null;

  // Placement goes before channel: a "ws" item placed in the center shows here, not at the top.
  const centre = items.find((item) => item.placement === 'center');
  const others = items.filter((item) => item.placement !== 'center');
  const notice = others.find((item) => item.channel === 'ws');
  // The first four in the order of the store.
  const cards = others.filter((item) => item.channel !== 'ws').slice(0, 4);

  return (
    <View style={[layerStyles.window, layerStyles.takesTouchesOnCardsOnly, styles.layer]}>
      <View style={[layerStyles.window, layerStyles.letsTouchesThrough, styles.centre]}>
        {centre && <ToastCard item={centre} />}
      </View>
      <View
        style={[
          styles.column,
          layerStyles.takesTouchesOnCardsOnly,
          { top: insets.top + 12, width: Math.min(room, 460) },
        ]}
      >
        {notice && <ToastCard item={notice} />}
      </View>
      <View
        style={[
          styles.column,
          layerStyles.takesTouchesOnCardsOnly,
          { bottom: Math.max(insets.bottom, 0) + 18, width: Math.min(room, 420) },
        ]}
      >
        {cards.map((item) => (
          <ToastCard key={item.id} item={item} />
        ))}
      </View>
    </View>
  );
}

function ToastCard({ item }: { item: AppToastItem }) {
  const title = contentOf(item.title);
  const description = contentOf(item.description);
  // Runs after each render and before the early return, as hooks must. The middle and top cards
  // have no key, so the next item may reuse the component, and is still announced. A description
  // is passed on even where the compact toast doesn't draw it.
  useEffect(() => announce(item, title, description));
  if (item.placement === 'center') {
    return <CompactToast title={title} {...item.style} numberOfLines={1} />;
  }
  const realtime = item.channel === 'ws';
  return (
    <ToastRow
      type={item.type}
      realtime={realtime}
      badge={realtime ? 'circle' : undefined}
      title={title}
      titleLines={2}
      description={description}
      descriptionLines={3}
      onClose={item.dismissible ? () => dismissAppToast(item.id) : undefined}
    />
  );
}

/**
 * The layer's zIndex keeps toasts below the permission card, the loading card and alerts.
 */
const styles = StyleSheet.create({
  layer: { zIndex: 9998 },
  centre: { zIndex: 9999, alignItems: 'center', justifyContent: 'center' },
  column: { position: 'absolute', zIndex: 9999, alignSelf: 'center', gap: 10 },
});
