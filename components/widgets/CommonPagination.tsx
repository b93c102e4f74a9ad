/*
 * Lets the user step through pages with arrows or type a page number. The page is derived from the
 * props on each render; only the typed text is state, and an effect writes the page back into it.
 * Arrows and field both end in `goTo`, which limits the number to the range and asks the owner
 * through `onChangePage`. While `isLoading` is set, neither sends a request.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { type ComponentProps, useEffect, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { LARGEST_FRAMED_TEXT } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { useSpokenLabels } from '@/locales/spoken-labels';
import { dismissKeyboard } from '@/platform/keyboard';

interface CommonPaginationProps {
  /** Counted from 1. */
  currentPage: number;
  /**
   * 0 counts as one page, so an empty list shows 1 of 1 with the arrows off at both ends.
   */
  totalPages: number;
  isLoading?: boolean;
  /** Asks for another page; the bar shows it once it comes back as `currentPage`. */
  onChangePage: (page: number) => void;
}

export function CommonPagination({
  currentPage,
  totalPages,
  isLoading = false,
  onChangePage,
}: CommonPaginationProps) {
  const { t } = useAppTranslation();
  const spoken = useSpokenLabels();
  const total = Math.max(1, totalPages);
  // With 5 pages, a `currentPage` of 9 gives 5 and one of 0 gives 1. Everything below compares
  // with this value, not with the prop.
  const page = Math.min(total, Math.max(1, currentPage));
  const [text, setText] = useState(String(page));

  // Also back to the page that stays when another one couldn't be loaded.
  useEffect(() => {
    // During loading the field keeps the wanted number that `goTo` has put there; writing the old
    // page now would make it jump back. If loading ends on the same page, the change of
    // `isLoading` alone runs the effect.
    if (!isLoading) setText(String(page));
  }, [page, isLoading]);

  const goTo = (wanted: number) => {
    const target = Math.min(total, Math.max(1, wanted));
    // Corrects the field even when the page stays: on page 12 of 12 a typed 99 turns into 12, and
    // no request follows. The effect wouldn't do that, since neither of its dependencies has
    // changed.
    setText(String(target));
    if (target !== page) onChangePage(target);
  };
  const submit = () => {
    dismissKeyboard();
    // The field holds digits only, so an empty text and "0" both become 0 and fall back to the
    // current page, which `goTo` writes into the field without a request.
    if (!isLoading) goTo(Number(text) || page);
  };

  // `target` may lie outside the range, as page - 1 is 0 on the first page; `atEnd` turns the
  // arrow off there. Loading turns it off too but doesn't pale it, so the bar keeps its look while
  // a page loads.
  const arrow = (label: string, icon: IconName, target: number, atEnd: boolean) => (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={isLoading || atEnd}
      onPress={() => goTo(target)}
      style={({ pressed }) => [styles.arrow, (atEnd || pressed) && styles.pale]}
    >
      <Ionicons name={icon} size={18} color={atEnd ? '#94A3B8' : '#334155'} />
    </Pressable>
  );

  return (
    <View style={styles.bar}>
      <View style={styles.pair}>
        {arrow(spoken('firstPage'), 'play-skip-back', 1, page === 1)}
        {arrow(spoken('previousPage'), 'chevron-back', page - 1, page === 1)}
      </View>
      <View style={styles.field}>
        <TextInput
          accessibilityLabel={t('t_pagination_page_placeholder')}
          value={text}
          onChangeText={(typed) => setText(typed.replace(/\D/g, ''))}
          onSubmitEditing={submit}
          editable={!isLoading}
          maxLength={String(total).length}
          keyboardType="number-pad"
          returnKeyType="go"
          selectTextOnFocus
          maxFontSizeMultiplier={LARGEST_FRAMED_TEXT}
          placeholder={t('t_pagination_page_placeholder')}
          placeholderTextColor="#94A3B8"
          style={styles.input}
        />
        <ThemedText isFramed style={styles.total}>
          / {total}
        </ThemedText>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={spoken('goToPage')}
          hitSlop={4}
          disabled={isLoading}
          onPress={submit}
          style={({ pressed }) => [styles.go, (isLoading || pressed) && styles.goPale]}
        >
          <Ionicons name="arrow-forward" size={18} color={colors.white} />
        </Pressable>
      </View>
      <View style={styles.pair}>
        {arrow(spoken('nextPage'), 'chevron-forward', page + 1, page === total)}
        {arrow(spoken('lastPage'), 'play-skip-forward', total, page === total)}
      </View>
    </View>
  );
}

/**
 * Taken from the icon component, so a name that it doesn't know fails the type check.
 */
type IconName = ComponentProps<typeof Ionicons>['name'];

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  // On a narrow phone the arrows give way, not the number.
  pair: { flexShrink: 1, flexDirection: 'row', gap: 6 },
  arrow: {
    width: 44,
    flexShrink: 1,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 10,
    borderColor: '#E2E8F0',
    backgroundColor: colors.white,
  },
  pale: { backgroundColor: '#F1F5F9' },
  field: { flexGrow: 1, gap: 6, flexDirection: 'row', alignItems: 'center' },
  input: {
    flexGrow: 1,
    width: 44,
    height: 44,
    padding: 0,
    borderWidth: 1,
    borderRadius: 10,
    borderColor: '#E2E8F0',
    fontSize: 16,
    fontWeight: 'bold',
    color: '#0F172A',
    backgroundColor: colors.white,
    textAlign: 'center',
  },
  total: { fontSize: 14, color: '#64748B' },
  go: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: colors.deepBlue,
    boxShadow: '0 2px 6px rgba(37, 99, 235, 0.3)',
  },
  goPale: { backgroundColor: '#93C5FD', boxShadow: 'none' },
});
