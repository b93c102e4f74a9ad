/*
 * Shows a centred link with an arrow that leads to the sign-in page. It goes through openFresh,
 * which leaves no earlier page to go back to, so the registration pages are closed and what they
 * kept in memory is cleared.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet } from 'react-native';
import { fieldStyles } from '@/components/form/field-styles';
import { openFresh } from '@/components/shell/open-fresh';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';

/** For those who have an account already. */
export function LoginLink() {
  const { t } = useAppTranslation();
  return (
    <Pressable
      accessibilityRole="link"
      onPress={() => openFresh('/login')}
      style={fading(styles.link)}
    >
      <ThemedText style={fieldStyles.link}>{t('t_login')}</ThemedText>
      <Ionicons name="chevron-forward" size={18} color={colors.tint} />
    </Pressable>
  );
}

/**
 * The minimum size keeps the link easy to hit, however short its translated text is.
 */
const styles = StyleSheet.create({
  link: {
    alignSelf: 'center',
    minWidth: 44,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
  },
});
