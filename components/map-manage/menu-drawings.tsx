/*
 * Supplies the line drawings for the floating button and its menu as SVG components. The two map
 * drawings share one folded map and differ only in colour and in the white sign on their badge;
 * props passed in, such as the size, are spread last and win.
 */
import Svg, { Path, type SvgProps } from 'react-native-svg';
import { colors } from '@/components/theme/colors';

/** Turned by an eighth, it closes what it has opened. */
export const MenuCross = (svg: SvgProps) => (
  <Svg viewBox="0 0 24 24" {...svg}>
    <Path d="M12 4.5v15M4.5 12h15" stroke={colors.white} strokeWidth={2.4} strokeLinecap="round" />
  </Svg>
);

/** A folded map with a badge at its corner. */
const mapWith = (colour: string, badge: string) => (svg: SvgProps) => (
  <Svg viewBox="-6 -6 36 36" {...svg}>
    <Path d="M8.5 3.5l6 2.5v14l-6-2.5z" fill={colour} fillOpacity={0.2} />
    <Path
      d="M2.5 6l6-2.5 6 2.5 6-2.5v8M12 19l-3.5-1.5-6 2.5V6M8.5 3.5v14M14.5 6v5"
      fill="none"
      stroke={colour}
      strokeWidth={1.6}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
    <Path d="M18 12.5a5.5 5.5 0 1 0 0 11a5.5 5.5 0 1 0 0-11" fill={colour} />
    <Path
      d={badge}
      fill="none"
      stroke={colors.white}
      strokeWidth={1.6}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Svg>
);

/**
 * The badge is a circle around (18, 18) with a radius of 5.5. This sign is an arrow pointing down,
 * from 15.2 to just under 21, and so stays inside.
 */
export const ImportDrawing = mapWith('#0E9F9A', 'M18 15.2v5.4M15.7 18.5l2.3 2.3 2.3-2.3');
/**
 * A plus sign: two strokes of 5.4 that cross at the centre of the badge.
 */
export const CreateDrawing = mapWith(colors.tint, 'M18 15.3v5.4M15.3 18h5.4');
