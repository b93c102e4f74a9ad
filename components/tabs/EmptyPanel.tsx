/*
 * Shows a picture, a text and, if given, a further element below them, centred in the space that
 * the parent leaves free.
 */
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';

interface EmptyPanelProps {
  picture: ReactElement;
  text: string;
  /** A way on. */
  children?: ReactElement;
}

/** Fills a page that has nothing to show, and tells why. */
export const EmptyPanel = ({ picture, text, children }: EmptyPanelProps) => (
  <View style={styles.panel}>
    {picture}
    <ThemedText style={styles.text}>{text}</ThemedText>
    {children}
  </View>
);

/**
 * `flexGrow` makes the panel fill its parent, without which there would be no height to centre in.
 */
const styles = StyleSheet.create({
  panel: { flexGrow: 1, padding: 24, gap: 20, alignItems: 'center', justifyContent: 'center' },
  text: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, maxWidth: 300, textAlign: 'center' },
});
