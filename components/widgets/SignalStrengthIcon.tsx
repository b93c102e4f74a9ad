/*
 * Draws a signal sign in a 512 by 512 view box, either a dot with two arcs or four bars. Level,
 * strength and bar count become one number, `lit`, and the shapes pick their colour by comparing
 * it with their own threshold. The path constants below the component are built once as the module
 * loads, before the first render reads them.
 */
import { memo } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { getSignalLevel, mixSignalColors } from './signal-level';

interface SignalStrengthIconProps {
  variant: 'wifi' | 'cellular';
  /** Bars; wins over the strength. */
  level?: number;
  /** Up to 0 in dBm, above that in percent. */
  intensity?: number | string;
  barsCount?: number;
  width?: number;
  height?: number;
  activeColor?: string;
  inactiveColor?: string;
  style?: StyleProp<ViewStyle>;
}

export const SignalStrengthIcon = memo(function SignalStrengthIcon({
  variant,
  level,
  intensity,
  barsCount,
  width = 22,
  height = 18,
  activeColor = '#626262',
  inactiveColor = '#e9e9e9',
  style,
}: SignalStrengthIconProps) {
  const lit = getSignalLevel(level, intensity, barsCount);
  // With `lit` at 2, thresholds 1 and 2 get the active colour, 3 and 4 the inactive one. The wifi
  // sign has three shapes for four levels, so level 3 shows as a mixed colour on its outer arc.
  const colorFrom = (least: number) => (lit >= least ? activeColor : inactiveColor);
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={variant === 'wifi' ? 'wifi_signal_strength' : 'cellular_signal_strength'}
      style={[{ width, height }, style]}
    >
      <Svg width={width} height={height} viewBox="0 0 512 512">
        {variant === 'wifi' ? (
          <>
            <Path d={DOT} fill={colorFrom(1)} />
            <Path d={MIDDLE_ARC} fill={colorFrom(2)} />
            <Path
              d={OUTER_ARC}
              fill={lit === 3 ? mixSignalColors(inactiveColor, activeColor) : colorFrom(4)}
            />
          </>
        ) : (
          BAR_TOPS.map((top, i) => (
            <Rect
              key={top}
              x={16 + 128 * i}
              y={top}
              width={96}
              height={432 - top}
              rx={24}
              fill={colorFrom(i + 1)}
            />
          ))
        )}
      </Svg>
    </View>
  );
});

type IconProps = Partial<SignalStrengthIconProps>;

export const WifiSignalIcon = (icon: IconProps) => <SignalStrengthIcon variant="wifi" {...icon} />;

export const CellularSignalIcon = (icon: IconProps) => (
  <SignalStrengthIcon variant="cellular" {...icon} />
);

/**
 * Upper edges; the bars all end at y 432, so 288 gives a height of 144 and 80 one of 352. They
 * also serve as React keys and must stay distinct.
 */
const BAR_TOPS = [288, 224, 160, 80];

/** Part of a ring around the lowest point of the sign, 43 degrees to each side. */
function arc(inner: number, outer: number) {
  const [x, y] = [Math.sin(0.75), Math.cos(0.75)];
  // `side` is -1 for left and 1 for right. SVG's y grows downwards, hence the minus: `at(368, 1)`
  // is about 506.8 170.7, just inside the view box.
  const at = (radius: number, side: number) => `${256 + side * radius * x} ${440 - radius * y}`;
  const edge = (radius: number, sweep: 0 | 1) => `A${radius} ${radius} 0 0 ${sweep}`;
  return `M${at(inner, -1)}L${at(outer, -1)}${edge(outer, 1)} ${at(outer, 1)}L${at(inner, 1)}${edge(inner, 0)} ${at(inner, -1)}Z`;
}

const OUTER_ARC = arc(283, 368);
const MIDDLE_ARC = arc(158, 242);
const DOT = 'M256 440L174.2 352.2A120 120 0 0 1 337.8 352.2Z';
