import { memo, type ReactElement, useCallback, useRef } from 'react';
import {
  ActivityIndicator,
  FlatList,
  type NativeScrollEvent,
  StyleSheet,
  View,
} from 'react-native';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { ReloadControl } from '@/platform/reload-control';
import { StatePanel } from './StatePanel';
import { useAppCover } from './use-app-cover';
import type { Pages } from './use-pages';

/** Heights in points. */
interface ScrollPlace {
  /** From the lower edge of what is seen to the end of the content. */
  below: number;
  visible: number;
  content: number;
}

interface EndlessListProps<Item> {
  /** What `usePages` gives. */
  of: Pages<Item>;
  /** Keep it the same: each new one draws all rows anew. */
  renderRow: (item: Item) => ReactElement;
  /** They stand in one white card, for a grey page. */
  inCard?: boolean;
  /** What a list without rows says. */
  emptyTitle?: string;
  /** Whether it is time for the next page. */
  isNearEnd?: (place: ScrollPlace) => boolean;
  /** The app is covered while the first page is on its way; else the list tells of it. */
  coversApp?: boolean;
}

const nearEnd = ({ below, visible }: ScrollPlace) => below <= 0.3 * visible;

/** Scroll events follow each other closely; after such a pause the user has begun anew. */
const PAUSE_MS = 100;

/**
 * A list that asks for its next page when the user comes near its end. It draws only the rows near
 * the window, and in place of missing rows it tells how they stand.
 *
 * A page that failed is asked for again by the next scroll, or by the button in its place.
 */
export function EndlessList<Item>(props: EndlessListProps<Item>) {
  useAppCover(!!props.coversApp && props.of.state === 'loading');

  // A new list starts at its top.
  return <Rows key={props.of.rows.length > 0 ? 'some' : 'none'} {...props} />;
}

function Rows<Item>({
  of: pages,
  renderRow,
  inCard = false,
  emptyTitle,
  isNearEnd = nearEnd,
  coversApp = false,
}: EndlessListProps<Item>) {
  const { t } = useAppTranslation();
  const { rows, next, loadNext, keyOf } = pages;
  const last = inCard ? rows.length - 1 : undefined;
  const renderItem = useCallback(
    ({ item, index }: { item: Item; index: number }) => (
      <Row
        item={item}
        renderRow={renderRow}
        inCard={last !== undefined}
        isFirst={index === 0}
        isLast={index === last}
      />
    ),
    [renderRow, last],
  );
  const seen = useRef({ from: 0, visible: 0, scrolledAt: 0 });

  const lookAhead = (below: number) => {
    const { from, visible } = seen.current;
    if (isNearEnd({ below, visible, content: from + visible + below })) loadNext();
  };
  const scroll = ({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent) => {
    const now = Date.now();
    pages.onScroll(contentOffset.y);
    const begins = now - seen.current.scrolledAt > PAUSE_MS;
    seen.current = { from: contentOffset.y, visible: layoutMeasurement.height, scrolledAt: now };
    if (next !== 'failed' || begins) {
      lookAhead(contentSize.height - contentOffset.y - layoutMeasurement.height);
    }
  };

  return (
    <FlatList
      data={rows}
      renderItem={renderItem}
      keyExtractor={(item, index) => keyOf?.(item) ?? String(index)}
      windowSize={5}
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }) => scroll(nativeEvent)}
      onLayout={({ nativeEvent }) => {
        seen.current.visible = nativeEvent.layout.height;
      }}
      // Also when there are too few rows to scroll.
      onEndReachedThreshold={0.3}
      onEndReached={({ distanceFromEnd }) => next === 'more' && lookAhead(distanceFromEnd)}
      refreshControl={<ReloadControl refreshing={pages.reloading} onReload={pages.reload} />}
      contentContainerStyle={[designTokens.COLUMN_VIEW_STYLE, styles.content]}
      ListEmptyComponent={
        coversApp && pages.state === 'loading' ? null : (
          <StatePanel of={pages} emptyTitle={emptyTitle ?? t('t_no_content_yet')} />
        )
      }
      ListFooterComponent={rows.length > 0 ? <Footer next={next} onRetry={loadNext} /> : null}
    />
  );
}

interface RowProps<Item> extends Pick<EndlessListProps<Item>, 'renderRow' | 'inCard'> {
  item: Item;
  isFirst: boolean;
  isLast: boolean;
}

/** Another page leaves it as it is. */
const Row = memo(function Row<Item>({ item, renderRow, inCard, isFirst, isLast }: RowProps<Item>) {
  if (!inCard) return renderRow(item);
  return (
    <View style={[styles.card, isFirst && styles.first, isLast && styles.last]}>
      {renderRow(item)}
    </View>
  );
}) as <Item>(props: RowProps<Item>) => ReactElement;

function Footer({ next, onRetry }: { next: Pages<unknown>['next']; onRetry: () => void }) {
  const { t } = useAppTranslation();
  if (next === 'more') return null;
  return (
    <View accessibilityLiveRegion="polite" style={styles.footer}>
      {next === 'loading' && <ActivityIndicator size="large" color={colors.tint} />}
      {next === 'failed' ? (
        <Pressable accessibilityRole="button" onPress={onRetry} style={fading(styles.retry)}>
          <ThemedText style={styles.retryText}>{t('t_common_reload')}</ThemedText>
        </Pressable>
      ) : (
        <ThemedText style={designTokens.CAPTION_TEXT_STYLE}>
          {t(next === 'loading' ? 't_loading' : 't_no_more')}
        </ThemedText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  card: { marginHorizontal: 16, overflow: 'hidden', backgroundColor: colors.white },
  first: { marginTop: 8, borderTopLeftRadius: 12, borderTopRightRadius: 12 },
  last: { borderBottomLeftRadius: 12, borderBottomRightRadius: 12 },
  // As high in each state: a change of height would scroll the rows.
  footer: { minHeight: 84, padding: 12, gap: 4, alignItems: 'center', justifyContent: 'center' },
  retry: { minHeight: 44, paddingHorizontal: 20, justifyContent: 'center' },
  retryText: { fontSize: 15, lineHeight: 20, fontWeight: '600', color: colors.tint },
});
