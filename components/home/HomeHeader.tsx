/*
 * The top row of the home page: a menu button, the robot's name as the heading, and a button for
 * messages. It holds no state; both presses go to handlers of the parent, which decides what
 * opens. The buttons consist of icons alone, so their translated labels are what a screen reader
 * says.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { MOST_LINES } from '@/components/page/TitleRow';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { HOME_ICON_BUTTON_STYLE } from './layout';

interface HomeHeaderProps {
  robotName: string;
  onOpenDrawer: () => void;
  onOpenMessageAlert: () => void;
}

/**
 * Redrawn by its parent only when the name or a handler changes, which takes handlers that stay
 * the same between renders.
 */
export const HomeHeader = memo(function HomeHeader({
  robotName,
  onOpenDrawer,
  onOpenMessageAlert,
}: HomeHeaderProps) {
  const { t } = useAppTranslation();
  return (
    <View style={styles.row}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t('t_mine')}
        hitSlop={8}
        onPress={onOpenDrawer}
        style={fading(HOME_ICON_BUTTON_STYLE)}
      >
        <Ionicons name="menu-outline" size={24} color={designTokens.TEXT_COLOR_PRIMARY} />
      </Pressable>
      <ThemedText
        accessibilityRole="header"
        numberOfLines={MOST_LINES}
        isFramed
        style={styles.name}
      >
        {robotName}
      </ThemedText>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t('t_message')}
        hitSlop={8}
        onPress={onOpenMessageAlert}
        style={fading(HOME_ICON_BUTTON_STYLE)}
      >
        <Ionicons name="notifications-outline" size={22} color={designTokens.TEXT_COLOR_PRIMARY} />
      </Pressable>
    </View>
  );
});

/**
 * The name takes the width that the buttons leave. With minWidth 0 a long one shrinks and wraps up
 * to its line limit, and does not push the message button out; the row's height is a minimum, so
 * it grows with those lines.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    paddingHorizontal: 16,
    paddingVertical: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  name: {
    flex: 1,
    minWidth: 0,
    fontSize: 18,
    fontWeight: '700',
    color: designTokens.TEXT_COLOR_PRIMARY,
  },
});
