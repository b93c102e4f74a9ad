/*
 * Shows a checkbox beside a translated sentence in which the titles of two documents are links.
 * The sentence is cut into pieces at those titles; a piece that names a document opens its page
 * through handOver, and the rest is plain text. The tick itself belongs to the parent: a press
 * only reports the opposite of isAgreed.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { splitDescription } from '@/components/documents/agreement';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { useWholeWords } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { fieldStyles } from './field-styles';

/**
 * The keys are the names under which the titles are passed to splitDescription; a piece's opens is
 * looked up here, so both must use the same names.
 */
const DOCUMENTS = { user: '/privacy/userServer', privacy: '/privacy/privacyPolicy' } as const;

interface AgreementBoxProps {
  isAgreed: boolean;
  setIsAgreed: (isAgreed: boolean) => void;
}

/** The tick under a form; the titles in its sentence open the two documents. */
export function AgreementBox({ isAgreed, setIsAgreed }: AgreementBoxProps) {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  const sentence = t('t_i_have_read_the_user_protocol');
  // The titles are translated apart from the sentence, so a language's sentence should contain
  // them in the same wording for the links to be found.
  const pieces = splitDescription(sentence, {
    user: t('t_user_protocol'),
    privacy: t('t_privacy_policy'),
  });
  // On a form's page, beside the box.
  const room = useWindowDimensions().width - 68;
  // A window 390 wide leaves 322 for the sentence. The limit goes to the links as well as to the
  // text around them, so that they grow alike.
  const { maxFontSizeMultiplier } = useWholeWords(sentence, sentenceText.fontSize, room);
  // Shared by the row and the box, so a touch beside the box has the same effect as one on it.
  const toggle = () => setIsAgreed(!isAgreed);

  return (
    // The row only widens the touch area: a screen reader finds the box and the links.
    <Pressable accessible={false} tabIndex={-1} onPress={toggle} style={styles.row}>
      <Pressable
        accessibilityRole="checkbox"
        accessibilityLabel={sentence}
        aria-checked={isAgreed}
        onPress={toggle}
        style={styles.touchArea}
      >
        <View style={[styles.box, isAgreed && styles.ticked]}>
          {isAgreed && <Ionicons name="checkmark-outline" size={16} color={colors.tint} />}
        </View>
      </Pressable>
      <ThemedText maxFontSizeMultiplier={maxFontSizeMultiplier} style={styles.sentence}>
        {pieces.map(({ text, opens }) =>
          opens ? (
            <ThemedText
              key={text}
              accessibilityRole="link"
              maxFontSizeMultiplier={maxFontSizeMultiplier}
              onPress={() => handOver(DOCUMENTS[opens])}
              style={[styles.sentenceText, fieldStyles.link]}
            >
              {text}
            </ThemedText>
          ) : (
            text
          ),
        )}
      </ThemedText>
    </Pressable>
  );
}

/**
 * Kept as a plain object because the font size is also needed for measuring above. It must stand
 * before the styles, which spread it as soon as the module loads.
 */
const sentenceText = { fontSize: 13, lineHeight: 20 };

/**
 * The numbers belong together. The sentence's padding of 12 above a line of 20 puts the middle of
 * the first line at 22, which is also the middle of the 44 high touch area where the box is
 * centred. The row's margins of -12 take that padding back, so the form's spacing looks unchanged.
 */
const styles = StyleSheet.create({
  // The touch area reaches into the gaps of the form.
  row: { flexDirection: 'row', marginVertical: -12 },
  // The box stands beside the first line.
  touchArea: { width: 36, height: 44, justifyContent: 'center' },
  box: {
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 4,
    borderColor: designTokens.TEXT_COLOR_MUTED,
  },
  ticked: { borderColor: colors.tint },
  sentence: {
    ...sentenceText,
    flex: 1,
    paddingVertical: 12,
    color: designTokens.TEXT_COLOR_SECONDARY,
  },
  sentenceText,
});
