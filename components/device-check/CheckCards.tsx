/*
 * Lays out check items as a scrolling list of cards, for the automatic and the manual panel alike.
 * The panel supplies the groups and a function that draws a row, and that function wraps its own
 * content in the shared row, which adds the translated name and position.
 */
import { Fragment, type ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useWholeWords } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { RowCard } from '@/components/widgets/ListRow';
import { useAppTranslation } from '@/locales';
import type { CheckItem } from './items';

interface CheckCardsProps<Item> {
  /** One without items isn't drawn. */
  cards: Item[][];
  /** Draws a `CheckRow`. */
  row(item: Item): ReactNode;
}

/**
 * Serves as the React key here and as part of the switch name in the manual panel. Name and
 * position together must therefore be unique within a robot's list.
 */
export const keyOf = ({ name, position }: CheckItem) => `${name} ${position}`;

/**
 * A card takes its key from its first item, so a card whose first item is filtered out is mounted
 * anew.
 */
export const CheckCards = <Item extends CheckItem>({ cards, row }: CheckCardsProps<Item>) => (
  <ScrollView style={styles.scroll} contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}>
    {cards.flatMap((items) =>
      items[0] ? (
        <RowCard key={keyOf(items[0])}>
          {items.map((item) => (
            <Fragment key={keyOf(item)}>{row(item)}</Fragment>
          ))}
        </RowCard>
      ) : (
        []
      ),
    )}
  </ScrollView>
);

/** The part at the left, what is said of it at the right; below it where long words need the room. */
export function CheckRow({ item, children }: { item: CheckItem; children: ReactNode }) {
  const { t } = useAppTranslation();
  const room = useWindowDimensions().width - 64;
  // The minimum width goes to the name alone. When it and the text at the right don't fit side by
  // side, the row wraps and flex-end keeps the second line at the right.
  const { minWidth, maxFontSizeMultiplier } = useWholeWords(t(item.name), 16, room);
  return (
    <View style={styles.row}>
      <ThemedText maxFontSizeMultiplier={maxFontSizeMultiplier} style={[styles.name, { minWidth }]}>
        {t(item.name)}
        {item.position && <ThemedText style={styles.position}>（{t(item.position)}）</ThemedText>}
      </ThemedText>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  scroll: { flex: 1 },
  row: {
    minHeight: 60,
    paddingHorizontal: 16,
    paddingVertical: 8,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    justifyContent: 'flex-end',
    columnGap: 12,
    rowGap: 4,
    backgroundColor: colors.white,
  },
  name: { flexGrow: 1, flexShrink: 1, flexBasis: 100, lineHeight: 22 },
  position: { ...designTokens.CAPTION_TEXT_STYLE, color: designTokens.TEXT_COLOR_HINT },
});
