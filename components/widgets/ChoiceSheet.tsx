/*
 * Lists the choices in a bottom sheet, marks the one that equals `chosen` and reports a tap. No
 * selection is kept here: a tap asks the owner to hide the sheet and passes the value on, and the
 * mark moves only when another `chosen` comes in. The marked row also scrolls the list to itself
 * when it is laid out.
 */
import { useRef } from 'react';
import { type LayoutChangeEvent, type ScrollView, StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { BottomSheetModal } from './BottomSheetModal';
import { ChoiceRow } from './ListRow';
import { SheetHead } from './SheetHead';
import { SheetRows } from './SheetRows';

export interface Choice<Value> {
  /**
   * Also becomes the row's React key through `String()`, so the values of one list have to differ
   * as text: 5 and "5" would clash.
   */
  value: Value;
  /** A text or a translation key. */
  label: string;
  /**
   * Shown as it is, whereas the label goes through `resolveI18nText`.
   */
  description?: string;
}

interface ChoiceSheetProps<Value> {
  visible: boolean;
  title: string;
  description?: string;
  choices: readonly Choice<Value>[];
  /** What is set now. 5 is another value than "5". */
  chosen: unknown;
  /** Comes after `onClose`. */
  onChoose: (value: Value) => void;
  /** The owner then hides the sheet. */
  onClose: () => void;
}

const ROW_HEIGHT = 48;

/** One of a list; what is set is marked. */
export function ChoiceSheet<Value>({
  visible,
  title,
  description,
  choices,
  chosen,
  onChoose,
  onClose,
}: ChoiceSheetProps<Value>) {
  const { t } = useAppTranslation();
  // Lets the marked row move the list: one that is 48 high at y = 480 scrolls it to 480 - 3 * 48 =
  // 336, which leaves three such rows above.
  const list = useRef<ScrollView>(null);
  /** The current choice of a long list comes into sight, with some others above it. */
  const showChosen = ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
    list.current?.scrollTo({ y: layout.y - 3 * layout.height, animated: false });
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      header={
        <>
          <SheetHead title={title} onClose={onClose} />
          {!!description && <ThemedText style={styles.description}>{description}</ThemedText>}
        </>
      }
    >
      <SheetRows ref={list} count={choices.length} most={8.5} rowHeight={ROW_HEIGHT}>
        {choices.length === 0 && <ThemedText style={styles.none}>{t('t_no_data')}</ThemedText>}
        {choices.map(({ value, label, description }) => (
          <View key={String(value)} onLayout={value === chosen ? showChosen : undefined}>
            <ChoiceRow
              label={resolveI18nText(label, t)}
              description={description}
              chosen={value === chosen}
              onChoose={() => {
                // Hiding is asked for first, so if `onChoose` sets the same state of the owner,
                // its update is the later one and wins.
                onClose();
                onChoose(value);
              }}
              style={[styles.choice, value === chosen && styles.chosen]}
            />
          </View>
        ))}
      </SheetRows>
    </BottomSheetModal>
  );
}

const styles = StyleSheet.create({
  description: { ...designTokens.CAPTION_TEXT_STYLE, marginBottom: 8, textAlign: 'center' },
  none: { paddingVertical: 13, textAlign: 'center', color: designTokens.TEXT_COLOR_MUTED },
  choice: { minHeight: ROW_HEIGHT, borderRadius: 10, backgroundColor: colors.white },
  chosen: { backgroundColor: '#EEF4FF' },
});
