/*
 * Shows a searchable list of countries with their dial codes, and letters at the right edge that
 * jump to a section. The picker holds the search text and passes it to DialZoneList, which turns
 * it into rows and works out where each one starts. Section headings and countries share that one
 * list and are told apart by isCountry. Choosing a row only calls onChoose; closing the window is
 * up to the parent.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo, useMemo, useRef, useState } from 'react';
import { FlatList, StyleSheet, TextInput, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { LARGEST_TEXT, useFramedScale } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { FullWindow } from '@/components/widgets/FullWindow';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import {
  type CountryItem,
  countryList,
  type DialZoneItem,
  findDialZones,
  indexList,
  isCountry,
} from './dial-zones';
import { fieldStyles, HINT_COLOR } from './field-styles';

/**
 * At normal size. Rows have fixed heights, so that the list can jump to one without drawing those before it; a
 * country's has room for two lines of its name.
 */
const SECTION_HEIGHT = 40;
/**
 * Two lines of the English name at 20 and one line of the Chinese name at 16 make 56, so a change
 * to those line heights has to be made here, too.
 */
const COUNTRY_HEIGHT = 56;

/**
 * Used for both the offsets and the lengths, so that the two can't drift apart.
 */
const heightOf = (item: DialZoneItem) => (isCountry(item) ? COUNTRY_HEIGHT : SECTION_HEIGHT);

interface DialZonePickerProps {
  visible: boolean;
  onClose: () => void;
  /**
   * Gets the zone as a number without the plus sign: a row with '49' passes 49.
   */
  onChoose: (zone: number) => void;
}

/** A window with all dial zones. It opens again on the last search. */
export function DialZonePicker({ visible, onClose, onChoose }: DialZonePickerProps) {
  const { t } = useAppTranslation();
  const [query, setQuery] = useState('');
  return (
    <FullWindow visible={visible} title={t('t_area')} onClose={onClose}>
      <View style={designTokens.COLUMN_VIEW_STYLE}>
        <View style={styles.search}>
          <Ionicons name="search" size={18} color={HINT_COLOR} />
          <TextInput
            accessibilityLabel={t('t_search')}
            placeholder={t('t_search')}
            placeholderTextColor={HINT_COLOR}
            maxFontSizeMultiplier={LARGEST_TEXT}
            autoCorrect={false}
            value={query}
            onChangeText={setQuery}
            style={[fieldStyles.text, fieldStyles.noOutline, styles.searchInput]}
          />
          {query !== '' && (
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={t('t_clear')}
              onPress={() => setQuery('')}
              style={fading(fieldStyles.action)}
            >
              <Ionicons name="close-circle" size={20} color="#C7CCD4" />
            </Pressable>
          )}
        </View>
      </View>
      <DialZoneList query={query} onChoose={onChoose} />
    </FullWindow>
  );
}

function DialZoneList({
  query,
  onChoose,
}: { query: string } & Pick<DialZonePickerProps, 'onChoose'>) {
  const { t } = useAppTranslation();
  const list = useRef<FlatList<DialZoneItem>>(null);
  // Rows, offsets and lengths are all multiplied by this same factor; one left out would make a
  // jump land on the wrong row when letters are enlarged.
  const scale = useFramedScale();
  // Keeps the same array until the search changes, so the offsets aren't summed up again in other
  // renders.
  const items = useMemo(() => findDialZones(query), [query]);
  // Adds up the heights once, so that getItemLayout needn't sum all earlier rows for each one. A
  // heading followed by two countries at scale 1 starts at 0, 40 and 96.
  const offsets = useMemo(() => {
    let end = 0;
    return items.map((item) => {
      // Taken before the row's own height is added, as an offset is where the row begins.
      const offset = end;
      end += heightOf(item) * scale;
      return offset;
    });
  }, [items, scale]);

  // Looks for the heading in the full country list but scrolls the list on show, so the index fits
  // only while both have the same rows. That is why the letters are drawn for a blank search only.
  const jumpTo = (letter: string) => {
    const index = countryList.list.findIndex((item) => !isCountry(item) && item.index === letter);
    // A letter without a section gives -1 and the press does nothing; scrollToIndex would throw on
    // a negative index.
    if (index >= 0) list.current?.scrollToIndex({ index, animated: true });
  };

  // Countries are keyed by code and headings by letter within one list, so no code may equal a
  // letter. Taps are let through while the keyboard is open, so a country can be chosen with the
  // first touch after typing.
  return (
    <View style={styles.list}>
      <FlatList
        ref={list}
        data={items}
        keyExtractor={(item) => (isCountry(item) ? item.code : item.index)}
        renderItem={({ item }) =>
          isCountry(item) ? (
            <CountryRow country={item} onChoose={onChoose} />
          ) : (
            <View style={[styles.section, { height: SECTION_HEIGHT * scale }]}>
              <ThemedText isFramed style={fieldStyles.label}>
                {item.index}
              </ThemedText>
            </View>
          )
        }
        getItemLayout={(_, index) => ({
          index,
          offset: offsets[index] ?? 0,
          length: heightOf(items[index]!) * scale,
        })}
        onScrollToIndexFailed={() => console.warn('scrollToIndex failed')}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[
          designTokens.COLUMN_VIEW_STYLE,
          items.length === 0 && styles.nothing,
        ]}
        ListEmptyComponent={
          <ThemedText style={designTokens.BODY_SECONDARY_TEXT_STYLE}>
            {t('t_no_content_yet')}
          </ThemedText>
        }
      />
      {query.trim() === '' && (
        <View style={styles.letters}>
          <View style={styles.aboveLetters} />
          {indexList.map((letter) => (
            <Pressable
              key={letter}
              accessibilityRole="button"
              onPress={() => jumpTo(letter)}
              style={fading(styles.letter)}
            >
              <ThemedText allowFontScaling={false} style={[styles.letterText, fieldStyles.link]}>
                {letter}
              </ThemedText>
            </Pressable>
          ))}
        </View>
      )}
    </View>
  );
}

interface CountryRowProps {
  country: CountryItem;
  onChoose: (zone: number) => void;
}

/**
 * Memo spares rows that are already drawn when the search changes. It helps only while onChoose
 * stays the same function: a new one in each render of the parent draws every mounted row again.
 */
const CountryRow = memo(function CountryRow({ country, onChoose }: CountryRowProps) {
  // Has to equal what heightOf and the scale give in the list. A row that grew with its content
  // would shift all rows after it away from their offsets.
  const height = COUNTRY_HEIGHT * useFramedScale();
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => onChoose(Number(country.zone))}
      style={({ pressed }) => [styles.country, { height }, pressed && styles.pressedCountry]}
    >
      <View style={styles.names}>
        <ThemedText numberOfLines={2} isFramed style={styles.english}>
          {country.en}
        </ThemedText>
        <ThemedText numberOfLines={1} isFramed style={styles.chinese}>
          {country.cn}
        </ThemedText>
      </View>
      <ThemedText isFramed style={styles.zone}>
        +{country.zone}
      </ThemedText>
    </Pressable>
  );
});

/**
 * The country's right padding of 48 keeps the dial code clear of the strip of letters, which lies
 * over the list and is 40 wide.
 */
const styles = StyleSheet.create({
  search: {
    minHeight: 44,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: 22,
    backgroundColor: colors.card,
  },
  searchInput: { flex: 1, minWidth: 0, alignSelf: 'stretch', padding: 0 },
  list: { flex: 1 },
  nothing: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  section: { paddingHorizontal: 16, justifyContent: 'center' },
  country: {
    paddingLeft: 16,
    paddingRight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  pressedCountry: { backgroundColor: '#F3F4F6' },
  names: { flex: 1 },
  english: { fontSize: 16, lineHeight: 20 },
  chinese: { fontSize: 12, lineHeight: 16, color: designTokens.TEXT_COLOR_SECONDARY },
  zone: { fontSize: 16, lineHeight: 20, color: designTokens.TEXT_COLOR_SECONDARY },
  // Small windows and an open keyboard press the letters together, but first they take the room above.
  letters: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    width: 40,
    pointerEvents: 'box-none',
  },
  aboveLetters: { flexBasis: '30%', flexShrink: 1000, pointerEvents: 'none' },
  letter: { flexShrink: 1, height: 19, alignItems: 'center', justifyContent: 'center' },
  letterText: { fontSize: 11, lineHeight: 14, fontWeight: '600' },
});
