import { useCallback } from 'react';
import { FlatList, type FlatListProps, View } from 'react-native';
import { designTokens } from '@/components/theme/tokens';

interface LongListProps<Item> extends FlatListProps<Item> {
  /** Between two rows, in points. */
  gap?: number;
}

/**
 * Cards below a page's title. Only those near the window are drawn.
 *
 * The room between two rows is a part of the upper one: where an end of what is to be drawn lies
 * between rows, a `FlatList` draws all of them.
 */
export function LongList<Item>({ gap = 12, contentContainerStyle, ...list }: LongListProps<Item>) {
  const Room = useCallback(() => <View style={{ height: gap }} />, [gap]);
  return (
    <FlatList
      windowSize={5}
      ItemSeparatorComponent={Room}
      ListHeaderComponentStyle={{ marginBottom: gap }}
      contentContainerStyle={[designTokens.PAGE_CONTENT_STYLE, contentContainerStyle, { gap: 0 }]}
      {...list}
    />
  );
}
