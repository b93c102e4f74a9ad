import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import { IconButton } from './IconButton';
import { TitleRow } from './TitleRow';

export interface NavBarProps {
  title?: string;
  /** After these a longer title is cut; else after four. */
  titleLines?: number;
  /** Stands in place of the title, for an input. */
  titleField?: ReactNode;
  /** A small line below the title. With "" its place stays free for a text that comes later. */
  subTitle?: string;
  /** Stands in place of the back button. */
  headerLeft?: ReactNode;
  headerRight?: ReactNode;
  /** What the back button does instead of leaving the screen. */
  onBack?: () => void;
  backIcon?: 'chevron-back' | 'close';
}

export function NavBar({
  title = '',
  titleLines,
  titleField,
  subTitle,
  headerLeft,
  headerRight,
  onBack,
  backIcon = 'chevron-back',
}: NavBarProps) {
  const router = useRouter();
  const { t } = useAppTranslation();
  return (
    <TitleRow
      title={title}
      titleLines={titleLines}
      field={titleField}
      subTitle={subTitle}
      titleStyle={styles.title}
      endWidth={40}
      style={styles.bar}
      left={
        headerLeft ?? (
          <IconButton
            icon={backIcon}
            label={t('t_common_back')}
            hitSlop={8}
            always
            onPress={onBack ?? (() => router.back())}
          />
        )
      }
      right={headerRight}
    />
  );
}

const styles = StyleSheet.create({
  // A title of many lines, or in a large system font, makes the bar taller instead of being cut.
  bar: { ...designTokens.HEADER_CARD_STYLE, height: 'auto', minHeight: 56, paddingVertical: 4 },
  title: { ...designTokens.HEADER_TITLE_STYLE, flex: undefined, lineHeight: 22 },
});
