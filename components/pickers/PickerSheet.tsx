/*
 * Gives the pickers their common frame: a bottom sheet with cancel, title and confirm at the top
 * and scrolling content below. The header stands on its own as well, so that a layer inside a
 * sheet can carry the same row with other actions. Neither part holds state or closes anything;
 * they pass presses on to the owner, who changes visible.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { TitleRow } from '@/components/page/TitleRow';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { Pressable } from '@/components/widgets/Pressable';
import { resolveI18nText, useAppTranslation } from '@/locales';

interface PickerHeaderProps {
  /** A text or a translation key. */
  title: string;
  onCancel: () => void;
  /**
   * Only reports the press; what has been chosen is known to the owner of the content.
   */
  onConfirm: () => void;
}

interface PickerSheetProps {
  visible: boolean;
  title: string;
  /**
   * Serves the cancel button and the sheet's own closing alike, so it must not save anything.
   */
  onClose: () => void;
  onConfirm: () => void;
  /**
   * Placed in a ScrollView, so content taller than the sheet can still be reached, while the
   * header stays in place.
   */
  children: ReactNode;
}

/** A sheet whose choice counts only once it is confirmed. */
export const PickerSheet = ({ visible, title, onClose, onConfirm, children }: PickerSheetProps) => (
  <BottomSheetModal
    visible={visible}
    onClose={onClose}
    header={
      <>
        <View style={designTokens.SHEET_HANDLE_STYLE} />
        <PickerHeader title={title} onCancel={onClose} onConfirm={onConfirm} />
      </>
    }
  >
    <ScrollView alwaysBounceVertical={false}>{children}</ScrollView>
  </BottomSheetModal>
);

/**
 * The title goes through resolveI18nText, so owners may hand in a key, as MonthSwitcher does, or a
 * finished text.
 */
export function PickerHeader({ title, onCancel, onConfirm }: PickerHeaderProps) {
  const { t } = useAppTranslation();
  return (
    <TitleRow
      title={resolveI18nText(title, t)}
      titleStyle={styles.title}
      left={
        <Pressable accessibilityRole="button" onPress={onCancel} style={fading(styles.button)}>
          <ThemedText isFramed style={designTokens.HEADER_MENU_TEXT_STYLE}>
            {t('t_text_common_cancel')}
          </ThemedText>
        </Pressable>
      }
      right={
        <Pressable accessibilityRole="button" onPress={onConfirm} style={fading(styles.button)}>
          <ThemedText isFramed style={styles.confirm}>
            {t('t_text_common_confirm')}
          </ThemedText>
        </Pressable>
      }
    />
  );
}

/**
 * Minimum sizes of 44 keep both buttons easy to hit even where the translated word is short.
 */
const styles = StyleSheet.create({
  button: { minWidth: 44, minHeight: 44, justifyContent: 'center' },
  title: {
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '600',
    color: colors.ink,
    textAlign: 'center',
  },
  confirm: { color: colors.deepBlue, fontWeight: '700', textAlign: 'right' },
});
