import Ionicons from '@expo/vector-icons/Ionicons';
import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';

interface NavBarProps {
  title?: string;
  /** Stands in place of the back button. */
  headerLeft?: ReactNode;
  headerRight?: ReactNode;
  /** What the back button does instead of leaving the screen. */
  onBack?: () => void;
}

export function NavBar({ title = '', headerLeft, headerRight, onBack }: NavBarProps) {
  const router = useRouter();
  const { t } = useAppTranslation();
  return (
    <View style={styles.bar}>
      <View style={designTokens.HEADER_SIDE_LEFT_STYLE}>
        {headerLeft ?? (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t('t_common_back')}
            hitSlop={8}
            onPress={onBack ?? (() => router.back())}
            style={fading(designTokens.ICON_BUTTON_STYLE)}
          >
            <Ionicons name="chevron-back" size={22} color={designTokens.TEXT_COLOR_PRIMARY} />
          </Pressable>
        )}
      </View>
      <ThemedText accessibilityRole="header" style={styles.title}>
        {title}
      </ThemedText>
      <View style={designTokens.HEADER_SIDE_RIGHT_STYLE}>{headerRight}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  // A title of many lines, or in a large system font, makes the bar taller instead of being cut.
  bar: { ...designTokens.HEADER_CARD_STYLE, height: 'auto', minHeight: 56, paddingVertical: 4 },
  title: { ...designTokens.HEADER_TITLE_STYLE, lineHeight: 22 },
});
