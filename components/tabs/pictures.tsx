/*
 * Draws the two pictures for empty panels as vector graphics of the same size and palette. Later
 * shapes cover earlier ones, so their order is part of the drawing: ground and shadow first, the
 * round badge and its sign last. Both are hidden from screen readers, so the text beside them has
 * to carry the meaning.
 */
import Svg, { Circle, Ellipse, G, Path, Rect } from 'react-native-svg';
import { colors } from '@/components/theme/colors';

/**
 * Four blues from the faintest to the strongest: backdrop, shadow, outlines and badge.
 */
const ground = '#E8F0FF';
const pale = '#C9DBFF';
const light = '#8CB5FF';
const strong = '#3A77F4';

/**
 * Shared by the drawn lines; each sets its own `stroke`. `as const` keeps 'round' a literal type,
 * which the props ask for. Thanks to the round ends, a line only .1 long shows as a dot 4 across:
 * the point of the question mark below.
 */
const line = {
  fill: 'none',
  strokeWidth: 4,
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
} as const;

/** A robot's outline, still to be filled. */
export const NoRobotPicture = () => (
  <Svg aria-hidden width={200} height={160} viewBox="0 0 200 160">
    <Ellipse cx={100} cy={86} rx={96} ry={68} fill={ground} />
    <Ellipse cx={100} cy={136} rx={52} ry={6} fill={pale} />
    <G {...line} stroke={light} strokeDasharray="9 9">
      <Path d="M62 124V66a24 24 0 0 1 24-24h28a24 24 0 0 1 24 24v58z" />
    </G>
    <Rect x={76} y={60} width={48} height={22} rx={8} fill={colors.white} />
    <Circle cx={90} cy={71} r={4} fill={light} />
    <Circle cx={110} cy={71} r={4} fill={light} />
    <Circle cx={72} cy={128} r={8} fill={light} />
    <Circle cx={128} cy={128} r={8} fill={light} />
    <Circle cx={142} cy={44} r={17} fill={strong} />
    <Path d="M142 36v16M134 44h16" {...line} stroke={colors.white} />
  </Svg>
);

/** A person before the closed folder of a project. */
export const NoProjectPicture = () => (
  <Svg aria-hidden width={200} height={160} viewBox="0 0 200 160">
    <Ellipse cx={100} cy={86} rx={96} ry={68} fill={ground} />
    <Ellipse cx={100} cy={136} rx={62} ry={6} fill={pale} />
    <Path d="M46 52a8 8 0 0 1 8-8h28l10 12h46a8 8 0 0 1 8 8v8H46z" fill={light} />
    <Path d="M46 68h100a8 8 0 0 1 8 8v44a8 8 0 0 1-8 8H54a8 8 0 0 1-8-8z" fill={pale} />
    <Circle cx={88} cy={88} r={9} fill={colors.white} />
    <Path d="M70 116a18 15 0 0 1 36 0z" fill={colors.white} />
    <Circle cx={144} cy={112} r={19} fill={strong} />
    <Path
      d="M138 107a6 6 0 1 1 8 5.6c-1.6.8-2 1.6-2 3.4M144 121.5v.1"
      {...line}
      stroke={colors.white}
    />
  </Svg>
);
