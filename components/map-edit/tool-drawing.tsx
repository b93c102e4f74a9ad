import Svg, { type SvgProps } from 'react-native-svg';
import { TwoTone } from '@/components/widgets/TwoTone';

/** A tool's symbol on a grid of 24, in the colour that it is given; `filled` gives it weight. */
export const toolDrawing = (filled: string, lines: string) => (svg: SvgProps) => (
  <Svg viewBox="0 0 24 24" {...svg}>
    <TwoTone filled={filled} lines={lines} />
  </Svg>
);
