/*
 * Shows the user's drawer: the login form, the menu rows and the logout button on a panel that
 * slides over a dimmed screen. The owner decides by `visible`; the drawer itself just asks to be
 * closed, through the mask, the close button or the back handler. One shared value from 0 to 1
 * moves the panel and fades the mask together. After closing, the content stays mounted until the
 * slide is over, and each later opening gives the login form a fresh state.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useIsFocused } from 'expo-router';
import { memo, useEffect, useEffectEvent, useState } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { useSpokenLabels } from '@/locales/spoken-labels';
import { pushBackHandler } from '@/platform/back';
import { dismissKeyboard, isKeyboardShown } from '@/platform/keyboard';
import type { HomeDrawerMenuItem } from './drawer-menu';
import { HOME_DRAWER_PANEL_WIDTH, HOME_ICON_BUTTON_STYLE } from './layout';
import { RobotLoginForm, type RobotLoginFormProps } from './RobotLoginForm';

const OPEN_MS = 260;
/**
 * Also the delay before the drawer is unmounted, so the slide out is seen to its end.
 */
const CLOSE_MS = 220;

/**
 * What is not named here but belongs to the login form is passed on to it unchanged.
 */
interface UserDrawerSheetProps extends RobotLoginFormProps {
  visible: boolean;
  menuItems: readonly HomeDrawerMenuItem[];
  /** The user wants it closed; the owner then hides it. */
  onClose: () => void;
  onPressMenu: (item: HomeDrawerMenuItem) => void;
  onLogout: () => void;
}

/** Slides in from the left, over the screen whose last child it is. */
export const UserDrawerSheet = memo(function UserDrawerSheet({
  visible,
  menuItems,
  onClose,
  onPressMenu,
  onLogout,
  ...form
}: UserDrawerSheetProps) {
  const { t } = useAppTranslation();
  const spoken = useSpokenLabels();
  const insets = useSafeAreaInsets();
  const [seen, setSeen] = useState({ visible, openings: 0 });
  // Setting state while rendering makes React render again at once, before the children see the
  // old count. The count goes up on opening and stays on closing: closed 0, open 1, closed 1, open
  // 2. As the form's key it discards typed texts at the next opening, but not while the panel
  // still slides out.
  if (visible !== seen.visible) setSeen({ visible, openings: seen.openings + Number(visible) });

  // True once the slide out has ended; a drawer that starts hidden is not mounted at all.
  const [gone, setGone] = useState(!visible);
  const progress = useSharedValue(visible ? 1 : 0);
  useEffect(() => {
    progress.set(withTiming(visible ? 1 : 0, { duration: visible ? OPEN_MS : CLOSE_MS }));
    // The last argument is what setGone receives: false right after opening, true 220 ms after
    // closing. Opening again within that time clears the timer, otherwise it would mark the open
    // drawer as gone.
    const timer = setTimeout(setGone, visible ? 0 : CLOSE_MS, !visible);
    return () => clearTimeout(timer);
  }, [visible, progress]);
  const dimmed = useAnimatedStyle(() => ({ opacity: progress.value }));
  // At progress 0.25 the panel stands at -320 * 0.75 = -240, and at 1 in its place.
  const slid = useAnimatedStyle(() => ({
    transform: [{ translateX: -HOME_DRAWER_PANEL_WIDTH * (1 - progress.value) }],
  }));

  const close = () => {
    // The keyboard goes first, so it does not stay over the screen beneath while the panel leaves.
    dismissKeyboard();
    onClose();
  };
  // An effect event calls the latest onClose without the handler being registered anew at each
  // render. True tells that the press has been dealt with.
  const pressBack = useEffectEvent(() => {
    close();
    return true;
  });
  // A drawer left open under another screen must not take that screen's back presses.
  const inFront = useIsFocused() && visible;
  useEffect(() => {
    if (inFront) return pushBackHandler('sheet', () => pressBack());
  }, [inFront]);

  // Stands after all hooks, since their number may not change between renders. An opening drawer
  // passes at once, even while `gone` is still true.
  if (!visible && gone) return null;
  // Touches go through as soon as closing begins, so the screen beneath can be used during the
  // slide. A press on the mask hides the keyboard if there is one, and closes the drawer only
  // without it; the close button does both in one press. The flexible space after the menu pushes
  // the logout button to the bottom when the content is shorter than the panel.
  return (
    <View accessibilityViewIsModal style={[styles.screen, !visible && styles.letsTouchesThrough]}>
      <Animated.View style={[styles.mask, dimmed]}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t('t_common_back')}
          onPress={() => (isKeyboardShown() ? dismissKeyboard() : close())}
          style={StyleSheet.absoluteFill}
        />
      </Animated.View>
      <Animated.View style={[styles.panel, slid]}>
        <KeyboardAvoidingView behavior="padding" style={styles.space}>
          <ScrollView
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[
              styles.content,
              { paddingTop: insets.top + 12, paddingBottom: insets.bottom + 16 },
            ]}
          >
            <View style={styles.row}>
              <ThemedText accessibilityRole="header" style={styles.title}>
                {t('t_mine')}
              </ThemedText>
              <Pressable
                accessibilityRole="button"
                accessibilityLabel={spoken('close')}
                hitSlop={8}
                onPress={close}
                style={fading(HOME_ICON_BUTTON_STYLE, styles.close)}
              >
                <Ionicons name="close-outline" size={22} color={designTokens.TEXT_COLOR_PRIMARY} />
              </Pressable>
            </View>
            <RobotLoginForm key={seen.openings} {...form} />
            {menuItems.map((item) => (
              <MenuRow key={item.id} item={item} onPress={() => onPressMenu(item)} />
            ))}
            <View style={styles.space} />
            <Pressable accessibilityRole="button" onPress={onLogout} style={fading(styles.logout)}>
              <Ionicons name="log-out-outline" size={18} color={designTokens.TEXT_COLOR_DANGER} />
              <ThemedText style={styles.logoutText}>{t('t_logout')}</ThemedText>
            </Pressable>
          </ScrollView>
        </KeyboardAvoidingView>
      </Animated.View>
    </View>
  );
});

/**
 * Gets text keys rather than texts, so a row follows a change of language.
 */
function MenuRow({ item, onPress }: { item: HomeDrawerMenuItem; onPress: () => void }) {
  const { t } = useAppTranslation();
  return (
    <Pressable accessibilityRole="button" onPress={onPress} style={fading(styles.row)}>
      <Ionicons name={item.iconName} size={20} color={designTokens.TEXT_COLOR_PRIMARY} />
      <View style={styles.space}>
        <ThemedText style={designTokens.BODY_PRIMARY_TEXT_STYLE}>{t(item.labelKey)}</ThemedText>
        <ThemedText style={designTokens.CAPTION_TEXT_STYLE}>{t(item.descriptionKey)}</ThemedText>
      </View>
      <Chevron />
    </Pressable>
  );
}

/**
 * On a narrow window the 86% wins: at 360 the panel is 309.6 wide. Sliding by 320 still takes it
 * fully out of sight, which holds as long as the width is no greater than the distance.
 */
const styles = StyleSheet.create({
  screen: { ...StyleSheet.absoluteFill, zIndex: 30 },
  letsTouchesThrough: { pointerEvents: 'none' },
  mask: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(15, 23, 42, 0.35)' },
  panel: {
    zIndex: 31,
    width: HOME_DRAWER_PANEL_WIDTH,
    maxWidth: '86%',
    height: '100%',
    backgroundColor: colors.white,
  },
  content: { flexGrow: 1, paddingHorizontal: 16, gap: 16 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flex: 1, fontSize: 22, lineHeight: 30, fontWeight: '700' },
  close: { backgroundColor: '#F1F5F9' },
  space: { flex: 1 },
  logout: {
    minHeight: 52,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 14,
    backgroundColor: '#FEF2F2',
  },
  logoutText: { fontWeight: '600', color: designTokens.TEXT_COLOR_DANGER },
});
