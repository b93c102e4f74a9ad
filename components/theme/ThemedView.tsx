/*
 * Draws a view on the page's background colour, which `lightColor` or a background in `style`
 * replaces.
 */
import { View, type ViewProps } from 'react-native';
import { colors } from './colors';

interface ThemedViewProps extends ViewProps {
  lightColor?: string;
}

export const ThemedView = ({ lightColor = colors.background, style, ...view }: ThemedViewProps) => (
  <View style={[{ backgroundColor: lightColor }, style]} {...view} />
);
