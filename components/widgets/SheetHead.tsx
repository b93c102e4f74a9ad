/*
 * Gives a sheet its top part in two forms, neither of which holds state. `SheetHead` puts a handle
 * over a row with a cancel button, the title and whatever the caller wants at the right;
 * `SheetTitle` is the title alone.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { BarButton } from '@/components/page/BarButton';
import { TitleRow } from '@/components/page/TitleRow';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';

interface SheetHeadProps {
  title: string;
  /**
   * Only reports the press: the sheet stays until its owner hides it.
   */
  onClose: () => void;
  right?: ReactNode;
}

/** Handle, title and "Cancel", for the head of a `BottomSheetModal`. */
export function SheetHead({ title, onClose, right = null }: SheetHeadProps) {
  const { t } = useAppTranslation();
  return (
    <>
      <View style={designTokens.SHEET_HANDLE_STYLE} />
      <TitleRow
        title={title}
        titleStyle={styles.title}
        left={<BarButton title={t('t_text_common_cancel')} onPress={onClose} />}
        right={right}
      />
    </>
  );
}

/** In its place where a press, or the sheet's own buttons, close it. */
export const SheetTitle = ({ title }: { title?: string }) => (
  <ThemedText accessibilityRole="header" numberOfLines={2} isFramed style={styles.alone}>
    {title}
  </ThemedText>
);

/**
 * The margins and `fontSize` come after the spread because later keys win over those of the shared
 * style.
 */
const styles = StyleSheet.create({
  alone: { ...designTokens.SHEET_TITLE_STYLE, marginTop: 6, marginBottom: 14, fontSize: 17 },
  title: { ...designTokens.SHEET_TITLE_STYLE, marginBottom: 0 },
});
