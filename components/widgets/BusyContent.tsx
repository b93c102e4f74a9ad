import type { ReactNode } from 'react';
import {
  ActivityIndicator,
  type ColorValue,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { colors } from '@/components/theme/colors';
import { useAppAlertStore } from '@/stores/feedback/alert';

interface BusyContentProps {
  busy: boolean;
  /** Of the spinner. */
  color?: ColorValue;
  /** Lays out the content. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The text or icon of a button. While its request runs a spinner takes its place, and no other room. */
export function BusyContent({ busy, color = colors.tint, style, children }: BusyContentProps) {
  // Nothing runs yet while the user is asked.
  const isRunning = useAppAlertStore(({ visible }) => busy && !visible);
  return (
    <View style={styles.room}>
      <View style={[style, isRunning && styles.hidden]}>{children}</View>
      {isRunning && (
        <ActivityIndicator size="small" color={color} style={StyleSheet.absoluteFill} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ room: { flexShrink: 1 }, hidden: { opacity: 0 } });
