import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { BarButton } from '@/components/page/BarButton';
import { TitleRow } from '@/components/page/TitleRow';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';

interface SheetHeadProps {
  title: string;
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

const styles = StyleSheet.create({
  title: { ...designTokens.SHEET_TITLE_STYLE, marginBottom: 0 },
});
