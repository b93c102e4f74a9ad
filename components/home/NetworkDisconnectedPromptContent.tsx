/*
 * Draws the message and a checkbox that reports the wish not to be reminded. The tick is kept here
 * for display alone; storing the wish is left to whoever passes `onDontRemind`.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';

/** What the alert says, with a box that can be ticked but not cleared again. */
export function NetworkDisconnectedPromptContent({ onDontRemind }: { onDontRemind: () => void }) {
  const { t } = useAppTranslation();
  // Lives as long as the alert does: opened again, the box starts empty.
  const [ticked, setTicked] = useState(false);
  const label = t('t_home_network_disconnected_do_not_remind');
  return (
    <>
      <ThemedText style={styles.message}>{t('t_home_network_disconnected_message')}</ThemedText>
      <Pressable
        accessibilityRole="checkbox"
        accessibilityLabel={label}
        aria-checked={ticked}
        disabled={ticked}
        onPress={() => {
          // The tick also disables the row, so `onDontRemind` is not called by later presses.
          setTicked(true);
          onDontRemind();
        }}
        style={styles.row}
      >
        <View style={[styles.box, ticked && styles.ticked]}>
          {ticked && <Ionicons name="checkmark" size={14} color={colors.white} />}
        </View>
        <ThemedText style={styles.label}>{label}</ThemedText>
      </Pressable>
    </>
  );
}

/**
 * The whole row takes the press, label included: at least 44 high, though the box itself measures
 * only 20.
 */
const styles = StyleSheet.create({
  message: { fontSize: 14, lineHeight: 24, color: '#64748B', textAlign: 'center' },
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
  },
  box: {
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 4,
    borderColor: designTokens.TEXT_COLOR_MUTED,
  },
  ticked: { borderColor: colors.tint, backgroundColor: colors.tint },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: designTokens.TEXT_COLOR_SECONDARY },
});
