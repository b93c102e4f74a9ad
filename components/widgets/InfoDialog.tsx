/*
 * Shows an organisation's logo, a sentence that names it in bold and a hint, in a dialog with a
 * single button. The owner controls `visible`, and the button and the dialog itself both call
 * `onClose`.
 */
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OrgInfo } from '@/api/account';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import { CardDialog } from './CardDialog';
import { OrgLogo } from './OrgLogo';

interface InfoDialogProps {
  orgInfo: OrgInfo;
  /** Tells what belongs to the organisation; each "%s" in it is the name. "" shows none. */
  sentence: string;
  hint: string;
  visible: boolean;
  onClose: () => void;
}

/** Whose devices, or people, a list shows. */
export function InfoDialog({ orgInfo, sentence, hint, visible, onClose }: InfoDialogProps) {
  const { t } = useAppTranslation();
  // Splitting gives one piece more than there are "%s", so the name goes before each piece but the
  // first: "%s owns %s" becomes "", " owns " and "", which reads as name, " owns ", name. A
  // sentence without "%s" stays one piece and shows no name. `useLargeLetters` is a hook although
  // it stands in the markup, so it must not move into a part that is shown on a condition.
  return (
    <CardDialog
      visible={visible}
      onClose={onClose}
      buttons={[{ title: t('t_i_know'), onPress: onClose }]}
    >
      <View style={styles.logo}>
        <OrgLogo uri={orgInfo.logoUrl} size={useLargeLetters() ? 80 : 159} />
      </View>
      {sentence !== '' && (
        <ThemedText style={styles.text}>
          {sentence.split('%s').map((piece, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the pieces never move
            <Fragment key={index}>
              {index > 0 && <ThemedText style={styles.name}>{orgInfo.name}</ThemedText>}
              {piece}
            </Fragment>
          ))}
        </ThemedText>
      )}
      <ThemedText style={styles.hint}>{hint}</ThemedText>
    </CardDialog>
  );
}

const styles = StyleSheet.create({
  logo: { alignItems: 'center' },
  text: { lineHeight: 22, textAlign: 'center' },
  name: { lineHeight: 22, fontWeight: 'bold' },
  hint: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, textAlign: 'center' },
});
