import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';
import { fading } from '@/components/theme/press';
import { designTokens } from '@/components/theme/tokens';

interface IconButtonProps extends Omit<PressableProps, 'children' | 'style'> {
  icon: ComponentProps<typeof Ionicons>['name'];
  /** What it does, for those who only hear it. */
  label: string;
  size?: number;
  color?: string;
  style?: StyleProp<ViewStyle>;
}

/** A button that is an icon alone, as in a page's bar. */
export const IconButton = ({
  icon,
  label,
  size = 22,
  color = designTokens.TEXT_COLOR_PRIMARY,
  style,
  ...button
}: IconButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    style={fading(designTokens.ICON_BUTTON_STYLE, style)}
    {...button}
  >
    <Ionicons name={icon} size={size} color={color} />
  </Pressable>
);
