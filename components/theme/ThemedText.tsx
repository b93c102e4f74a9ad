/*
 * Draws a text with the app's default colour, one of a few presets and a limit on how far the
 * system's font scale enlarges it. The styles are layered, so a caller's `style` wins over preset
 * and colour.
 */
import { StyleSheet, Text, type TextProps } from 'react-native';
import { colors } from './colors';
import { LARGEST_FRAMED_TEXT, LARGEST_TEXT } from './letters';

export interface ThemedTextProps extends TextProps {
  type?: keyof typeof presets;
  /**
   * Stands before the preset in the style list, so the colour of `link` wins over it.
   */
  lightColor?: string;
  /** Its frame can't grow, as on a button or over a map: its letters grow less. */
  isFramed?: boolean;
}

export const ThemedText = ({
  type = 'default',
  lightColor = colors.text,
  isFramed = false,
  maxFontSizeMultiplier = isFramed ? LARGEST_FRAMED_TEXT : LARGEST_TEXT,
  style,
  ...text
}: ThemedTextProps) => (
  <Text
    maxFontSizeMultiplier={maxFontSizeMultiplier}
    style={[{ color: lightColor }, presets[type], style]}
    {...text}
  />
);

const presets = StyleSheet.create({
  default: { fontSize: 16, lineHeight: 24 },
  defaultSemiBold: { fontSize: 16, lineHeight: 24, fontWeight: '600' },
  title: { fontSize: 32, lineHeight: 32, fontWeight: 'bold' },
  subtitle: { fontSize: 20, fontWeight: 'bold' },
  link: { fontSize: 16, lineHeight: 30, color: '#0a7ea4' },
});
