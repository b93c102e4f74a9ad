/*
 * Shows that a robot is being loaded or why there is none, and offers to try again or to log in.
 * The parent holds the state: `loading` picks spinner, title and whether reloading is enabled, and
 * `reason` fills the text below, with a general hint in place of an empty one. The card is a live
 * region, so changes of its text are read out.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import { HOME_PRIMARY_CARD_SHADOW_STYLE } from './layout';

interface ConnectionCardProps {
  loading: boolean;
  /** Why there is no robot, or "". */
  reason: string;
  /**
   * Returns nothing to wait for. The promise that the button gets is therefore fulfilled at once,
   * and it is `loading` that keeps the button disabled during a reload.
   */
  onReload: () => void;
  /**
   * Can be pressed during loading too, so a user need not wait for a failure to log in.
   */
  onLogin: () => void;
}

/** Stands in the place of the cards until a robot is loaded. */
export function ConnectionCard({ loading, reason, onReload, onLogin }: ConnectionCardProps) {
  const { t } = useAppTranslation();
  // With large letters the buttons stand below each other. They then lose their `flex: 1` as well:
  // it starts from a size of zero along the main axis, which in a column is the height.
  const isLarge = useLargeLetters();
  return (
    <View accessibilityLiveRegion="polite" aria-busy={loading} style={styles.card}>
      <View aria-hidden style={styles.tile}>
        {loading ? (
          <ActivityIndicator color={colors.tint} />
        ) : (
          <Ionicons name="cloud-offline-outline" size={26} color={designTokens.TEXT_COLOR_MUTED} />
        )}
      </View>
      <ThemedText style={designTokens.PAGE_STATE_TITLE_TEXT_STYLE}>
        {t(loading ? 't_home_loading' : 't_home_init_failed')}
      </ThemedText>
      <ThemedText style={designTokens.PAGE_STATE_DESCRIPTION_TEXT_STYLE}>
        {reason || t('t_common_check_network_robot_status_retry')}
      </ThemedText>
      <View style={[styles.buttons, isLarge && styles.column]}>
        <View style={!isLarge && styles.half}>
          <FormButton
            title={t('t_common_reload')}
            disabled={loading}
            onPress={async () => onReload()}
          />
        </View>
        <View style={!isLarge && styles.half}>
          <FormButton quiet title={t('t_login')} onPress={async () => onLogin()} />
        </View>
      </View>
    </View>
  );
}

/**
 * The automatic vertical margins centre the card in the free height of a column. Since the card
 * centres its children, the row of buttons has to stretch itself, or the two halves would have no
 * full width to share.
 */
const styles = StyleSheet.create({
  card: {
    marginVertical: 'auto',
    marginHorizontal: 16,
    paddingHorizontal: 20,
    paddingVertical: 28,
    alignItems: 'center',
    gap: 8,
    borderRadius: 20,
    backgroundColor: colors.white,
    ...HOME_PRIMARY_CARD_SHADOW_STYLE,
  },
  tile: {
    width: 56,
    height: 56,
    marginBottom: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    backgroundColor: '#F3F7FB',
  },
  buttons: { alignSelf: 'stretch', marginTop: 12, flexDirection: 'row', gap: 12 },
  column: { flexDirection: 'column' },
  half: { flex: 1 },
});
