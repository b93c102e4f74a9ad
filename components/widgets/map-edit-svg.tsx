import Svg, { Path, type SvgProps } from 'react-native-svg';

/** An outline drawing that takes its size and colour from the style or properties it is given. */
const drawing = (d: string) => (svg: SvgProps) => (
  <Svg viewBox="0 0 24 24" {...svg}>
    <Path
      d={d}
      fill="none"
      stroke="currentColor"
      strokeWidth={1.7}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Svg>
);

const circle = 'M12 3a9 9 0 1 0 0 18a9 9 0 1 0 0 -18';

/** The buttons of the map editors' action cards. */
export const mapEditSvg = {
  Plus: drawing(`${circle}M12 8v8M8 12h8`),
  Check: drawing(`${circle}M8 12.5l2.8 2.8L16 9.5`),
  Close: drawing(`${circle}M9 9l6 6M15 9l-6 6`),
  Delete: drawing(
    'M4 6.5h16M9 6.5V4h6v2.5M6 6.5l.8 13.5h10.4L18 6.5M9.8 11l4.4 4.4M14.2 11l-4.4 4.4',
  ),
  Remove: drawing(
    'M3.5 3.5h4v4h-4zM16.5 3.5h4v4h-4zM3.5 16.5h4v4h-4zM7.5 5.5h9M5.5 7.5v9M18.5 7.5v4M7.5 18.5h4M15 18.5h6',
  ),
};
