/*
 * Offers two cards, phone and e-mail, and passes the route of the pressed one to the function from
 * useHandOver. The owner supplies both routes, so the same page can stand before different flows.
 * Nothing is remembered here: a press acts at once.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { Href } from 'expo-router';
import { StyleSheet } from 'react-native';
import { FormHeading } from '@/components/form/FormHeading';
import { FormPage } from '@/components/form/FormPage';
import { NavBar } from '@/components/page/NavBar';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';

interface MethodPageProps {
  /** What the choice of each opens. */
  phone: Href;
  email: Href;
}

/** Asks whether a user wants to be verified by phone or by e-mail. */
export function MethodPage({ phone, email }: MethodPageProps) {
  const { t } = useAppTranslation();
  return (
    <FormPage header={<NavBar />}>
      <FormHeading title={t('t_verify_method')} centered />
      <Method icon="call-outline" label={t('t_verify_phone_num')} href={phone} />
      <Method icon="mail-outline" label={t('t_verify_email')} href={email} />
    </FormPage>
  );
}

interface MethodProps {
  /**
   * Both names have to exist in the Ionicons set, since the value goes to it unchanged.
   */
  icon: 'call-outline' | 'mail-outline';
  label: string;
  href: Href;
}

/**
 * The label is both the visible text and the name that screen readers speak, so the two can't
 * drift apart.
 */
function Method({ icon, label, href }: MethodProps) {
  const [handOver] = useHandOver();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={() => handOver(href)}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <Ionicons name={icon} size={32} color={colors.tint} />
      <ThemedText isFramed style={styles.label}>
        {label}
      </ThemedText>
      <Chevron />
    </Pressable>
  );
}

/**
 * The card has a minimum height, not a fixed one, so a label that wraps makes it grow. The label's
 * flex takes the room between icon and chevron, which keeps the chevron at the far edge. The
 * pressed style follows the card in the list and so replaces its background.
 */
const styles = StyleSheet.create({
  card: {
    ...designTokens.CARD_VIEW_STYLE,
    minHeight: 88,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    backgroundColor: colors.card,
  },
  pressed: { backgroundColor: colors.pressedCard },
  label: { flex: 1, fontWeight: '600' },
});
