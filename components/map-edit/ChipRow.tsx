/*
 * Draws a horizontal row of chips from a load result and marks those whose ids the caller passes
 * as selected. It keeps no selection of its own: a press hands the chip's id to the caller, and
 * the mark moves only once new ids come back as props. A failed load takes another path, with a
 * message and a button that loads again in place of the scrolling row.
 */
import {
  ActivityIndicator,
  ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import type { Load } from '@/components/page/use-load';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';

export interface EditChip {
  id: string;
  /** Shown as it is. */
  name: string;
}

interface ChipRowProps {
  /** From `useLoad`. */
  chips: Load<EditChip[]>;
  /**
   * Compared with each chip's id; one that matches no chip marks nothing. The row doesn't hold it
   * to one id when `several` is false: two matching ids would show two checked radios.
   */
  selectedIds: readonly string[];
  /** Several may be chosen. */
  several?: boolean;
  /**
   * Dims the row and blocks its chips, but not the reload button after a failed load.
   */
  disabled?: boolean;
  onPress(id: string): void;
  style?: StyleProp<ViewStyle>;
}

/** The devices that belong to a point or a zone. What a press changes is up to the screen. */
export function ChipRow({
  chips,
  selectedIds,
  several = false,
  disabled = false,
  onPress,
  style,
}: ChipRowProps) {
  const { t } = useAppTranslation();
  // Returns before the scroll view, so that the message and its button can wrap within the width
  // of the row.
  if (chips.state === 'failed') {
    return (
      <View style={[styles.row, styles.failed, style]}>
        <ThemedText isFramed style={styles.nothing}>
          {t('t_failed_to_get_data')}
        </ThemedText>
        <Pressable accessibilityRole="button" onPress={chips.reload} style={fading(styles.chip)}>
          <ThemedText isFramed style={styles.name}>
            {t('t_common_reload')}
          </ThemedText>
        </Pressable>
      </View>
    );
  }
  // Spinner, empty text and chips are tested separately: data that is there during a load shows
  // beside the spinner.
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={style}
      contentContainerStyle={[styles.row, disabled && styles.disabled]}
    >
      {chips.state === 'loading' && <ActivityIndicator size="small" color={colors.tint} />}
      {chips.state === 'empty' && <ThemedText style={styles.nothing}>{t('t_no_data')}</ThemedText>}
      {chips.data?.map(({ id, name }) => {
        const isSelected = selectedIds.includes(id);
        return (
          <Pressable
            key={id}
            accessibilityRole={several ? 'checkbox' : 'radio'}
            accessibilityState={{ checked: isSelected, disabled }}
            disabled={disabled}
            onPress={() => onPress(id)}
            style={fading(styles.chip, isSelected && styles.selectedChip)}
          >
            <ThemedText isFramed style={[styles.name, isSelected && styles.selectedName]}>
              {name}
            </ThemedText>
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: {
    flexGrow: 1,
    justifyContent: 'center',
    alignItems: 'center',
    paddingHorizontal: 12,
    paddingVertical: 8,
    gap: 8,
  },
  // The button stands below where it has no room.
  failed: { flexDirection: 'row', flexWrap: 'wrap', alignContent: 'center' },
  disabled: { opacity: 0.55 },
  nothing: { fontSize: 13, lineHeight: 18, textAlign: 'center', color: colors.grey },
  chip: {
    minWidth: 88,
    maxWidth: 180,
    minHeight: 40,
    paddingHorizontal: 12,
    paddingVertical: 6,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: 20,
    backgroundColor: colors.white,
  },
  selectedChip: { borderColor: '#8CB5FF', backgroundColor: '#EAF2FF' },
  name: { fontSize: 14, lineHeight: 18, textAlign: 'center', color: '#374151' },
  selectedName: { color: '#1D4ED8' },
});
