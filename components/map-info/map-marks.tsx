import Svg, { Path, type SvgProps } from 'react-native-svg';
import { colors } from '@/components/theme/colors';

/** Stands after the name of the map that the robot returns to. */
export const ReturnMapMark = (svg: SvgProps) => (
  <Svg viewBox="0 0 24 24" width={18} height={18} {...svg}>
    <Path
      d="M12 1.5a10.5 10.5 0 1 0 0 21a10.5 10.5 0 1 0 0-21"
      fill={colors.tint}
      fillOpacity={0.14}
    />
    <Path
      d="M10 6.5L6.5 10l3.5 3.5M6.5 10h7a3.75 3.75 0 0 1 0 7.5H10"
      fill="none"
      stroke={colors.tint}
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Svg>
);
