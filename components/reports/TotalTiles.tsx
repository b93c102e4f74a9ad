/*
 * Lays out the totals of a robot as wrapping tiles, in the order of `totalKeyList`, which also
 * gives each tile its label, unit and icon. Nothing is loaded or stored here: the parent passes
 * the figures, while window width and letter size pick the measures. A narrow window shrinks icon,
 * gap and text, and large letters give a tile the whole row.
 */
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { SevenDayModeTotal } from '@/api/clean';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { preventAutoLineBreak } from '@/lib/prevent-auto-line-break';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { totalKeyList } from './report-tables';

interface TotalTilesProps {
  /** As the server sends it; a missing figure is "-". */
  total: Partial<SevenDayModeTotal>;
  /** Each on a card of its own. */
  asCards?: boolean;
}

/** What a robot did in seven days: six figures, two to a row; with large letters one. */
export function TotalTiles({ total, asCards = false }: TotalTilesProps) {
  const { t } = useAppTranslation();
  // A figure stays in one line with its unit.
  const isNarrow = useWindowDimensions().width < 375;
  const isLarge = useLargeLetters();
  // Narrowness is asked first, so it outweighs `asCards`: at 360 points an icon has 22 even on a
  // card, at 390 it has 33 on a card and 30 without.
  const iconSize = isNarrow ? 22 : asCards ? 33 : 30;
  // Where `wordsOf` gives an empty text the tile shows "-" and leaves out the unit. Only `t_cishu`
  // is a key to translate; other units are printed as they stand. `ownLine` has to stay last among
  // the tile's styles, since its width replaces the 50% or 48% before it.
  return (
    <View style={styles.tiles}>
      {totalKeyList.map(({ key, label, unit, icon }) => (
        <View key={key} style={[styles.tile, asCards && styles.card, isLarge && styles.ownLine]}>
          <View style={[styles.figure, isNarrow && styles.narrow]}>
            <Image
              source={{ uri: icon }}
              fadeDuration={0}
              style={{ width: iconSize, height: iconSize }}
            />
            <ThemedText
              numberOfLines={1}
              adjustsFontSizeToFit
              style={[styles.value, isNarrow && styles.narrowValue]}
            >
              {wordsOf(total[key]) || '-'}
              {wordsOf(total[key]) !== '' && (
                <ThemedText style={[styles.unit, isNarrow && styles.narrowUnit]}>
                  {` ${unit === 't_cishu' ? t(unit) : preventAutoLineBreak(unit)}`}
                </ThemedText>
              )}
            </ThemedText>
          </View>
          <ThemedText numberOfLines={1} adjustsFontSizeToFit style={styles.label}>
            {preventAutoLineBreak(t(label))}
          </ThemedText>
        </View>
      ))}
    </View>
  );
}

/**
 * Two plain tiles fill a row exactly, their `paddingRight` parting them. Two cards take 96%, and
 * `space-between` turns the other 4% into the gap.
 */
const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 12 },
  tile: { width: '50%', minHeight: 63, paddingRight: 6, gap: 4, justifyContent: 'center' },
  card: {
    width: '48%',
    minHeight: 79,
    padding: 10,
    borderRadius: 12,
    backgroundColor: colors.white,
  },
  ownLine: { width: '100%' },
  figure: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  narrow: { gap: 5 },
  value: { flexShrink: 1, fontSize: 19, lineHeight: 23, fontWeight: '700' },
  narrowValue: { fontSize: 15 },
  unit: { fontSize: 13, fontWeight: '400', color: designTokens.TEXT_COLOR_SECONDARY },
  narrowUnit: { fontSize: 11 },
  label: { fontSize: 12, lineHeight: 16, color: designTokens.TEXT_COLOR_SECONDARY },
});
