/*
 * Draws a percentage as a half ring in SVG, with the number inside and an optional text below. A
 * full grey arc lies under a coloured one, and both come from the same arc function.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Path, Text } from 'react-native-svg';
import { shortFigure } from '@/components/reports/formats';
import { colors } from '@/components/theme/colors';
import { useFramedScale } from '@/components/theme/letters';

interface GaugeChartProps {
  percent?: number;
  color?: string;
  /** Width in points. */
  size?: number;
  /** Below the percentage. */
  text?: string;
}

/** Half a ring that fills from the left. */
export function GaugeChart({
  percent = 0,
  color = colors.blue,
  size = 200,
  text = '',
}: GaugeChartProps) {
  const scale = useFramedScale();
  // Leaves 10 on either side, enough for half of the 14 wide stroke and its round ends.
  const radius = (size - 20) / 2;
  const x = size / 2;
  const baseline = size / 2 + 30;
  const height = size / 2 + 50;
  // Share 0 ends at the left, 1 at the right. For a size of 200 the centre is at 100, 130 and the
  // radius is 90, so a share of 0.5 ends at the top, at 100, 40.
  const arc = (share: number) => {
    const angle = Math.PI * (1 - share);
    const end = [x + radius * Math.cos(angle), baseline - radius * Math.sin(angle)];
    return `M${x - radius} ${baseline}A${radius} ${radius} 0 0 1 ${end.join(' ')}`;
  };
  const line = { fill: 'none', strokeWidth: 14, strokeLinecap: 'round' } as const;
  const shown = `${shortFigure(percent).value}%`;
  // Keeps the arc within the half ring: 120 percent fills it and no more, while the number is made
  // from the percentage as it came.
  const share = Math.min(Math.max(percent / 100, 0), 1);
  return (
    <View accessible accessibilityLabel={`${shown} ${text}`} style={styles.box}>
      <Svg width={size} height={height}>
        <Path d={arc(1)} stroke="#E5E5E5" {...line} />
        {share > 0 && <Path d={arc(share)} stroke={color} {...line} />}
        <Text
          x={x}
          y={baseline - 15}
          fontSize={24 * scale}
          fontWeight="bold"
          fill="#333"
          textAnchor="middle"
        >
          {shown}
        </Text>
        {text !== '' && (
          <Text x={x} y={baseline + 15} fontSize={14 * scale} fill={color} textAnchor="middle">
            {text}
          </Text>
        )}
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({ box: { alignSelf: 'center' } });
