/*
 * Frames the summary at the top of a picker: an icon, a title and a clear button over whatever
 * content the picker puts in. It knows nothing of the choice itself.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';

interface SummaryCardProps {
  /**
   * Taken from the props of Ionicons, so a name that the icon set lacks fails the type check.
   */
  icon: ComponentProps<typeof Ionicons>['name'];
  /**
   * Shown as it is: unlike the title of a sheet, a translation key must be resolved by the caller.
   */
  title: string;
  /**
   * The caller empties its draft here; as in both pickers, nothing is final until the sheet is
   * confirmed.
   */
  onClear: () => void;
  children: ReactNode;
}

/** What is chosen so far in a sheet, with a way to drop all of it. */
export function SummaryCard({ icon, title, onClear, children }: SummaryCardProps) {
  const { t } = useAppTranslation();
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Ionicons name={icon} size={18} color={colors.deepBlue} />
        <ThemedText isFramed style={styles.title}>
          {title}
        </ThemedText>
        <Pressable accessibilityRole="button" onPress={onClear} style={fading(styles.clear)}>
          <ThemedText isFramed style={styles.clearText}>
            {t('t_clear')}
          </ThemedText>
        </Pressable>
      </View>
      {children}
    </View>
  );
}

/**
 * The title takes the free width and so pushes the clear button to the right edge. Hidden overflow
 * cuts scrolling content off at the rounded corners.
 */
const styles = StyleSheet.create({
  card: {
    marginVertical: 10,
    paddingBottom: 8,
    borderRadius: 12,
    backgroundColor: '#F3F7FF',
    overflow: 'hidden',
  },
  head: { paddingHorizontal: 12, gap: 6, flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600', color: colors.ink },
  clear: { minWidth: 44, minHeight: 44, alignItems: 'flex-end', justifyContent: 'center' },
  clearText: { fontSize: 14, lineHeight: 20, color: colors.deepBlue },
});
