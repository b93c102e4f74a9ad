import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { fading } from '@/components/theme/press';
import { designTokens } from '@/components/theme/tokens';
import { BusyContent } from '@/components/widgets/BusyContent';
import { Pressable, type PressableProps } from '@/components/widgets/Pressable';

interface IconButtonProps extends Omit<PressableProps, 'children' | 'style'> {
  icon: ComponentProps<typeof Ionicons>['name'];
  /** What it does, for those who only hear it. */
  label: string;
  size?: number;
  color?: string;
  /** A spinner stands in place of the icon. */
  busy?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A button that is an icon alone, as in a page's bar. */
export const IconButton = ({
  icon,
  label,
  size = 22,
  color = designTokens.TEXT_COLOR_PRIMARY,
  busy = false,
  disabled,
  style,
  ...button
}: IconButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    aria-busy={busy}
    disabled={disabled || busy}
    style={fading(designTokens.ICON_BUTTON_STYLE, style)}
    {...button}
  >
    <BusyContent busy={busy} color={color}>
      <Ionicons name={icon} size={size} color={color} />
    </BusyContent>
  </Pressable>
);
