/*
 * Shows the notice on what deleting an account entails and leads on to the choice of how to verify
 * the user. The text scrolls, while the tick and the button stand in the foot of the page, after
 * the scroll view. Ticking sets one local state, which in turn enables the button; nothing is sent
 * to a server from here.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { PageFoot } from '@/components/page/PageFoot';
import { useHandOver } from '@/components/shell/use-hand-over';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { TickRow } from '@/components/widgets/TickRow';
import { useAppTranslation } from '@/locales';

/** What the deletion of an account means: the user goes on only after a tick below it. */
export function WriteOffPage() {
  const { t } = useAppTranslation();
  // The button uses this to go on to the next route; the page passes nothing but the path.
  const [handOver] = useHandOver();
  // Starts unticked with each mount, and isn't stored, so a newly opened page asks for the tick
  // again. Unticking disables the button at once.
  const [hasRead, setHasRead] = useState(false);
  return (
    <CommonPage>
      <NavBar title={t('t_unregister_know')} />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}
      >
        <ThemedText accessibilityRole="header" isFramed style={styles.heading}>
          {t('t_unregister_ivra_bot_account')}
        </ThemedText>
        <ThemedText style={styles.bold}>{t('t_unregister_remind')}</ThemedText>
        <ThemedText style={styles.text}>{t('t_unregister_remind_1')}</ThemedText>
        <ThemedText style={styles.text}>{t('t_unregister_remind_2')}</ThemedText>
        <ThemedText style={[styles.bold, styles.conditions]}>
          {t('t_unregister_remind_3')}
        </ThemedText>
        <ThemedText style={styles.text}>{t('t_unregister_remind_4')}</ThemedText>
        <ThemedText style={styles.text}>{t('t_unregister_remind_5')}</ThemedText>
      </ScrollView>
      <PageFoot>
        <TickRow
          isSentence
          label={t('t_I_have_read_the_unregister_notice')}
          isTicked={hasRead}
          onTick={setHasRead}
        />
        <FormButton
          title={t('t_next')}
          disabled={!hasRead}
          onPress={() => handOver('/write-off/writeOffCerificationMode')}
        />
      </PageFoot>
    </CommonPage>
  );
}

/**
 * `bold` spreads the body style and then overrides its weight, so the order of the two matters.
 * `conditions` holds only the gap above the second bold line and is laid over `bold` there.
 */
const styles = StyleSheet.create({
  heading: { fontSize: 24, lineHeight: 32, fontWeight: '700' },
  text: designTokens.BODY_PRIMARY_TEXT_STYLE,
  bold: { ...designTokens.BODY_PRIMARY_TEXT_STYLE, fontWeight: '700' },
  conditions: { marginTop: 16 },
});
