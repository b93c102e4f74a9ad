import { Path } from 'react-native-svg';

interface TwoToneProps {
  /** A paler area that gives the lines weight. */
  filled: string;
  lines: string;
  colour?: string;
  lineWidth?: number;
}

/** A symbol in one colour, for the inside of an `Svg`. */
export const TwoTone = ({
  filled,
  lines,
  colour = 'currentColor',
  lineWidth = 1.6,
}: TwoToneProps) => (
  <>
    <Path d={filled} fill={colour} fillOpacity={0.24} />
    <Path
      d={lines}
      fill="none"
      stroke={colour}
      strokeWidth={lineWidth}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </>
);
