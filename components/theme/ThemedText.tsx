import { StyleSheet, Text, type TextProps } from 'react-native';
import { colors } from './colors';
import { LARGEST_TEXT } from './letters';

export interface ThemedTextProps extends TextProps {
  type?: keyof typeof presets;
  lightColor?: string;
}

export const ThemedText = ({
  type = 'default',
  lightColor = colors.text,
  maxFontSizeMultiplier = LARGEST_TEXT,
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
