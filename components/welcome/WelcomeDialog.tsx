/*
 * Holds a new user at a modal card until the agreement is accepted or the app is quit. The
 * description is cut into plain pieces and links; a pressed link puts its agreement type into
 * state, which opens a second modal with the document on top of the card. Closing that one returns
 * to the card, with nothing accepted yet. Agreeing stores a flag first and then tells the owner,
 * whose confirmed prop takes the dialog away.
 */
import { useState } from 'react';
import { Modal, StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import type { AgreementType } from '@/components/documents/agreement';
import { splitDescription } from '@/components/documents/agreement';
import { colors } from '@/components/theme/colors';
import { useLargeLetters, useWholeWords } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { LongContent } from '@/components/widgets/LongContent';
import { Pressable } from '@/components/widgets/Pressable';
import { logFailure } from '@/lib/log';
import { useAppTranslation } from '@/locales';
import { plainStorage } from '@/platform/plain-storage';
import { quitApp } from '@/platform/quit';
import { AGREEMENT_CONFIRMED_KEY } from '@/stores/storage';
import { AgreementViewer } from './AgreementViewer';

interface WelcomeDialogProps {
  /**
   * While this is false nothing is drawn, whatever confirmed says. An owner that still has to look
   * up the stored answer can hold it back until then, and so spare a returning user a flash of the
   * dialog.
   */
  ready: boolean;
  confirmed: boolean;
  onConfirmed: () => void;
}

/** Asks for the agreement before anything else can be done. */
export const WelcomeDialog = ({ ready, confirmed, onConfirmed }: WelcomeDialogProps) =>
  ready && !confirmed && <AgreementDialog onConfirmed={onConfirmed} />;

function AgreementDialog({ onConfirmed }: Pick<WelcomeDialogProps, 'onConfirmed'>) {
  const { t } = useAppTranslation();
  // The agreement being read, or null while the card alone is on show. It gives the inner modal
  // both its visibility and its content.
  const [open, setOpen] = useState<AgreementType | null>(null);
  const close = () => setOpen(null);

  const accept = async () => {
    // A failed write is logged and swallowed, so the user still gets in; the flag is then not
    // stored by this press. The await keeps the order: onConfirmed runs after the write has ended,
    // either way.
    await plainStorage
      .setItem(AGREEMENT_CONFIRMED_KEY, '1')
      .catch((error) => logFailure('[agreement]', error));
    onConfirmed();
  };

  const isLarge = useLargeLetters();
  const description = t('t_welcome_agreement_desc');
  // The width left for the text beside the backdrop's and the card's padding: 2 × (36 + 24) = 120,
  // or 2 × (16 + 24) = 80 with the narrow edge of large letters. A window 360 wide leaves 240 or
  // 280. A change to those paddings in the styles has to be made here too.
  const room = useWindowDimensions().width - (isLarge ? 80 : 120);
  // The limit is worked out for the description's own font size and is given to the paragraph and
  // to the links nested in it, so both grow alike.
  const { maxFontSizeMultiplier } = useWholeWords(description, FONT_SIZE, room);
  // The two names are passed in the current language, as the description is. A piece that has
  // opens becomes a link to that agreement; one without it stays plain text inside the paragraph.
  const pieces = splitDescription(description, {
    user: t('t_user_protocol'),
    privacy: t('t_privacy_policy'),
  });

  return (
    <Modal transparent visible animationType="fade" statusBarTranslucent>
      <View style={[styles.backdrop, isLarge && styles.narrowEdge]}>
        {/* Takes a browser's first focus, which would mark the first link. */}
        <View accessibilityViewIsModal tabIndex={-1} style={styles.card}>
          <LongContent style={styles.body}>
            <ThemedText accessibilityRole="header" isFramed style={styles.title}>
              {t('t_welcome_title')}
            </ThemedText>
            <ThemedText maxFontSizeMultiplier={maxFontSizeMultiplier} style={styles.description}>
              {pieces.map(({ text, opens }) =>
                opens ? (
                  <ThemedText
                    key={opens}
                    accessibilityRole="link"
                    maxFontSizeMultiplier={maxFontSizeMultiplier}
                    onPress={() => setOpen(opens)}
                    style={styles.link}
                  >
                    {text}
                  </ThemedText>
                ) : (
                  text
                ),
              )}
            </ThemedText>
          </LongContent>
          <Pressable
            accessibilityRole="button"
            onPress={accept}
            style={({ pressed }) => [styles.accept, pressed && styles.pressed]}
          >
            <ThemedText isFramed style={styles.acceptLabel}>
              {t('t_agree')}
            </ThemedText>
          </Pressable>
          <Pressable
            accessibilityRole="button"
            hitSlop={12}
            onPress={quitApp}
            style={({ pressed }) => [styles.decline, pressed && styles.pressed]}
          >
            <ThemedText isFramed style={styles.declineLabel}>
              {t('t_disagree_and_exit')}
            </ThemedText>
            <ThemedText isFramed style={styles.arrow}>
              ›
            </ThemedText>
          </Pressable>
        </View>
      </View>
      {/* Inside the dialog's window: an iPhone can't open one window while it closes another. */}
      <Modal visible={!!open} animationType="slide" statusBarTranslucent onRequestClose={close}>
        <SafeAreaProvider>
          {open && <AgreementViewer type={open} onClose={close} />}
        </SafeAreaProvider>
      </Modal>
    </Modal>
  );
}

/**
 * Shared by the measurement above and the text styles below, so that the width is judged at the
 * size that is drawn. The component reads it while rendering, when the module has long been
 * evaluated, so it may stand below it.
 */
const FONT_SIZE = 15;

/**
 * The card may be as high as the backdrop's inner room, and its body shrinks but doesn't grow: a
 * long text gives up height before the buttons do. The outline of width 0 hides the focus ring
 * that the card's tabIndex would bring in a browser.
 */
const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    justifyContent: 'center',
    paddingHorizontal: 36,
    paddingVertical: 48,
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
  },
  narrowEdge: { paddingHorizontal: 16 },
  card: {
    width: '100%',
    maxWidth: 420,
    maxHeight: '100%',
    alignSelf: 'center',
    alignItems: 'center',
    paddingTop: 32,
    paddingHorizontal: 24,
    paddingBottom: 24,
    borderRadius: 20,
    backgroundColor: colors.white,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  title: {
    fontSize: 20,
    lineHeight: 28,
    marginBottom: 20,
    fontWeight: '500',
    textAlign: 'center',
    color: '#050F1A',
  },
  body: { flexGrow: 0, flexShrink: 1, alignSelf: 'stretch' },
  description: { fontSize: FONT_SIZE, lineHeight: 24, color: '#3A3A3C' },
  link: { fontSize: FONT_SIZE, color: colors.blue, textDecorationLine: 'underline' },
  accept: {
    alignSelf: 'stretch',
    minHeight: 48,
    marginTop: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: colors.blue,
  },
  acceptLabel: { fontSize: 17, fontWeight: '500', textAlign: 'center', color: colors.white },
  decline: { flexDirection: 'row', alignItems: 'center', gap: 4, marginTop: 16 },
  declineLabel: {
    flexShrink: 1,
    fontSize: 14,
    lineHeight: 20,
    textAlign: 'center',
    color: '#989898',
  },
  arrow: { fontSize: 16, lineHeight: 20, color: '#989898' },
  pressed: { opacity: 0.7 },
});
