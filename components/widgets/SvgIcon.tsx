import type { ComponentType } from 'react';
import type { SvgProps } from 'react-native-svg';

interface SvgIconProps extends SvgProps {
  icon: ComponentType<SvgProps>;
  size?: number;
}

/** A drawing as an icon in one colour. Screens take `twoToneDrawing`, or the drawing itself. */
export const SvgIcon = ({
  icon: Icon,
  size = 24,
  color,
  fill = color,
  stroke = color,
  ...drawing
}: SvgIconProps) => (
  <Icon width={size} height={size} color={color} fill={fill} stroke={stroke} {...drawing} />
);
