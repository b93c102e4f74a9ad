/*
 * Builds a window that looks like a page from `SheetWindow`, `CommonPage` and `NavBar`. Visibility
 * and animation go to the window, the background colour to both window and page, and the remaining
 * props to the bar. `onClose` serves the window and the back button alike; nothing here changes
 * `visible`, so the owner has to.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar, type NavBarProps } from '@/components/page/NavBar';
import { colors } from '@/components/theme/colors';
import { SheetWindow, type SheetWindowProps } from './SheetWindow';

type FullWindowProps = Pick<
  SheetWindowProps,
  'visible' | 'onClose' | 'animationType' | 'children'
> &
  Pick<NavBarProps, 'title' | 'backIcon' | 'headerRight'> & { backgroundColor?: string };

/** A form or a list that fills the window like a page. Its back button and the back key close it. */
export function FullWindow({
  visible,
  onClose,
  animationType,
  backgroundColor = colors.white,
  children,
  ...bar
}: FullWindowProps) {
  // The page gets an empty `edges`, so the inset at the bottom is added here as padding.
  const { bottom } = useSafeAreaInsets();
  return (
    <SheetWindow
      visible={visible}
      onClose={onClose}
      animationType={animationType}
      overlayPressToClose={false}
      overlayStyle={{ backgroundColor }}
    >
      <View style={[styles.window, { paddingBottom: bottom }]}>
        <CommonPage edges={[]} backgroundColor={backgroundColor}>
          <NavBar {...bar} onBack={onClose} />
          {children}
        </CommonPage>
      </View>
    </SheetWindow>
  );
}

const styles = StyleSheet.create({
  window: { flex: 1 },
});
