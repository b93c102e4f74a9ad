import type { ReactNode } from 'react';
import Svg, { Path, type SvgProps } from 'react-native-svg';

interface TwoToneLook {
  /** Else the one that the drawing is given. */
  colour?: string;
  lineWidth?: number;
  viewBox?: string;
  /** Lies below the symbol. */
  ground?: ReactNode;
}

/** A symbol in one colour, on a grid of 24; `filled` is a paler area that gives the lines weight. */
export const twoToneDrawing =
  (
    filled: string,
    lines: string,
    { colour = 'currentColor', lineWidth = 1.6, viewBox = '0 0 24 24', ground }: TwoToneLook = {},
  ) =>
  (svg: SvgProps) => (
    <Svg viewBox={viewBox} {...svg}>
      {ground}
      <Path d={filled} fill={colour} fillOpacity={0.24} />
      <Path
        d={lines}
        fill="none"
        stroke={colour}
        strokeWidth={lineWidth}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
