/*
 * Shows two tabs on a card at the lower edge of the map and tells the caller which one was
 * pressed. It keeps no choice of its own: the highlight follows isOriginal, so it moves only when
 * the caller passes the new value back.
 */
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';

interface PreviewTabsProps {
  isOriginal: boolean;
  onChange(isOriginal: boolean): void;
}

/** The map without its correction, or with it. */
export function PreviewTabs({ isOriginal, onChange }: PreviewTabsProps) {
  const { t } = useAppTranslation();
  // Large letters put the tabs one above the other, each as wide as the card; otherwise they share
  // a row in halves.
  const isStacked = useLargeLetters();
  const tabs = [
    { label: t('t_original_map'), original: true },
    { label: t('t_map_retouch_retouched_result'), original: false },
  ];
  return (
    <View accessibilityRole="tablist" style={[styles.card, !isStacked && styles.row]}>
      {tabs.map(({ label, original }) => {
        // Exactly one of the two matches: with isOriginal false it is the retouched result.
        const isActive = original === isOriginal;
        return (
          <Pressable
            key={label}
            accessibilityRole="tab"
            accessibilityState={{ selected: isActive }}
            onPress={() => onChange(original)}
            style={fading(styles.tab, !isStacked && styles.half, isActive && styles.activeTab)}
          >
            <ThemedText style={[styles.label, isActive && styles.activeLabel]}>{label}</ThemedText>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * The card floats above its parent and takes no room from the map. A tab has only a least height,
 * so it can grow with a label that wraps.
 */
const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    left: 16,
    right: 16,
    bottom: 16,
    padding: 8,
    gap: 8,
    borderRadius: 12,
    backgroundColor: 'rgba(255, 255, 255, 0.96)',
    boxShadow: '0 2px 6px rgba(17, 24, 39, 0.08)',
  },
  row: { flexDirection: 'row' },
  half: { flex: 1 },
  tab: {
    minHeight: 44,
    paddingHorizontal: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: '#F3F4F6',
  },
  activeTab: { backgroundColor: '#DBEAFE' },
  label: {
    fontSize: 15,
    lineHeight: 20,
    fontWeight: '600',
    color: colors.grey,
    textAlign: 'center',
  },
  activeLabel: { color: colors.deepBlue },
});
