/*
 * Draws the bottom tab bar with its three tabs from one table, which gives each its route, label
 * key and two pictures. The bar's look is set once for all tabs, while title and icon are set per
 * tab. `HapticTab` replaces the standard button, and the back behaviour comes from the platform
 * module.
 */
import { Tabs } from 'expo-router/js-tabs';
import { Image, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/components/theme/colors';
import { theme } from '@/components/theme/theme';
import { useAppTranslation } from '@/locales';
import { TAB_BACK } from '@/platform/back';
import { HapticTab } from './HapticTab';

/**
 * `route` has to match the name of a route in the tabs' folder; the order here is the order in the
 * bar.
 */
const tabs = [
  {
    route: 'index',
    label: 't_device',
    icon: require('@/assets/images/tabBar/device.png'),
    activeIcon: require('@/assets/images/tabBar/device-active.png'),
  },
  {
    route: 'message',
    label: 't_message',
    icon: require('@/assets/images/tabBar/message.png'),
    activeIcon: require('@/assets/images/tabBar/message-active.png'),
  },
  {
    route: 'mine',
    label: 't_mine',
    icon: require('@/assets/images/tabBar/mine.png'),
    activeIcon: require('@/assets/images/tabBar/mine-active.png'),
  },
] as const;

/**
 * Without the inset at the bottom of the screen, which is added when the bar is drawn.
 */
const BAR_HEIGHT = 66;

export function TabLayout() {
  const { t } = useAppTranslation();
  // The inset goes into both height and padding, so the buttons keep their space: with an inset of
  // 34 the bar is 66 + 34 = 100 high, and 34 of that stays empty below them.
  const bottom = Math.max(useSafeAreaInsets().bottom, 0);
  return (
    <Tabs
      backBehavior={TAB_BACK}
      screenOptions={{
        headerShown: false,
        tabBarButton: HapticTab,
        tabBarHideOnKeyboard: true,
        tabBarActiveTintColor: colors.tint,
        tabBarInactiveTintColor: colors.tabIconDefault,
        tabBarStyle: [styles.bar, { height: BAR_HEIGHT + bottom, paddingBottom: bottom }],
        tabBarItemStyle: styles.item,
        tabBarIconStyle: styles.iconBox,
        tabBarLabelStyle: styles.label,
        // As in phones' own tab bars.
        tabBarAllowFontScaling: false,
      }}
    >
      {tabs.map(({ route, label, icon, activeIcon }) => (
        <Tabs.Screen
          key={route}
          name={route}
          options={{
            title: t(label),
            // The state is shown by swapping the picture. The tint colours are not passed on to
            // the image, so a new icon needs both files.
            tabBarIcon: ({ focused }) => (
              <Image
                source={focused ? activeIcon : icon}
                resizeMode="contain"
                style={styles.icon}
              />
            ),
          }}
        />
      ))}
    </Tabs>
  );
}

/**
 * `elevation` gives a shadow on Android only; the hairline on top marks the bar's edge elsewhere
 * too.
 */
const styles = StyleSheet.create({
  bar: {
    paddingTop: 0,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.border,
    elevation: 8,
    backgroundColor: colors.background,
  },
  item: { paddingVertical: 4 },
  iconBox: { marginTop: 2 },
  icon: { width: 28, height: 28 },
  label: { marginTop: 2, fontSize: 12, fontWeight: '600' },
});
