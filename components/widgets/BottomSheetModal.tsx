import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { SheetWindow, type SheetWindowProps } from './SheetWindow';

interface BottomSheetModalProps extends SheetWindowProps {
  header?: ReactNode;
  footer?: ReactNode;
  /** Of the card. */
  containerStyle?: StyleProp<ViewStyle>;
  /** Of the layer around the children. */
  contentStyle?: StyleProp<ViewStyle>;
}

/** A body that may be taller than the window, or than what the keyboard leaves, scrolls by itself. */
export const BottomSheetModal = memo(function BottomSheetModal({
  header,
  footer,
  containerStyle,
  contentStyle,
  children,
  ...window
}: BottomSheetModalProps) {
  const insets = useSafeAreaInsets();
  const card = StyleSheet.flatten([styles.card, containerStyle]);
  // Wide navigation bars reach higher than the card's own spacing.
  const paddingBottom = Math.max(Number(card.paddingBottom) || 0, insets.bottom);
  return (
    <SheetWindow {...window}>
      <View style={[card, { paddingBottom }]}>
        {header}
        <View style={[styles.content, contentStyle]}>{children}</View>
        {footer}
      </View>
    </SheetWindow>
  );
});

const styles = StyleSheet.create({
  card: {
    ...designTokens.COLUMN_VIEW_STYLE,
    flexShrink: 1,
    // However tall it is, a press above it closes it.
    marginTop: 32,
    paddingHorizontal: 16,
    paddingTop: 10,
    paddingBottom: 36,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
  content: { flexShrink: 1, overflow: 'hidden' },
});
