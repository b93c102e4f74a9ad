/*
 * Fills the screen within its safe area and, unless told otherwise, hides the keyboard on a tap
 * that no child claims.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { type Edge, SafeAreaView } from 'react-native-safe-area-context';
import { colors } from '@/components/theme/colors';
import { dismissKeyboard } from '@/platform/keyboard';

interface CommonPageProps {
  children?: ReactNode;
  edges?: Edge[];
  backgroundColor?: string;
  /** A tap that no child takes hides the on-screen keyboard. */
  dismissKeyboardOnPress?: boolean;
}

/**
 * The release is told only to the view that took the touch, so it must say yes here. Deeper views
 * are asked first, which leaves buttons their taps.
 */
const takeTouch = () => true;

export const CommonPage = ({
  children,
  edges = ['top', 'bottom'],
  backgroundColor = colors.white,
  dismissKeyboardOnPress = true,
}: CommonPageProps) => (
  <SafeAreaView edges={edges} style={[styles.fill, { backgroundColor }]}>
    <View
      style={styles.fill}
      {...(dismissKeyboardOnPress && {
        onStartShouldSetResponder: takeTouch,
        onResponderRelease: dismissKeyboard,
      })}
    >
      {children}
    </View>
  </SafeAreaView>
);

const styles = StyleSheet.create({ fill: { flex: 1 } });
