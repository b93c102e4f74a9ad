/*
 * Draws a report's line charts as SVG, and offers the title, the legend and the column width for
 * use elsewhere. The charts given are sorted into up to three cards: one for all area charts, one
 * for water and one for energy. Each chart then takes the same path: the column's width and the
 * letter scale go into layOutChart, and the positions that come back are drawn as they are. The
 * legend is made of plain views below the drawing, from the same series, so its colours match the
 * lines.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Svg, { Circle, Line, Polyline, Text } from 'react-native-svg';
import { useFramedScale } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { preventAutoLineBreak } from '@/lib/prevent-auto-line-break';
import { useAppTranslation } from '@/locales';
import { CHART_HEIGHT, type ChartSeries, layOutChart } from './line-chart';
import { eChartLinesList } from './report-tables';

/**
 * The name and colour of each series serve its line, its dots and its legend entry.
 */
interface ChartEntry {
  xAxis: { data: string[] };
  series: ChartSeries[];
}

/** The charts of seven days; one that is missing is not drawn. */
export type SevenDayChartOption = {
  /**
   * The area charts take their keys from eChartLinesList, so a new entry there is accepted here
   * and drawn without a change to CommonLineCharts. Water and energy are named here because each
   * has a card of its own.
   */
  [key in
    | (typeof eChartLinesList)[number]['key']
    | 'watersEcharts'
    | 'electricsEcharts']?: ChartEntry;
};

/** What a robot cleaned and used, day by day. */
export function CommonLineCharts({ options }: { options: SevenDayChartOption }) {
  const { t } = useAppTranslation();
  const { watersEcharts: water, electricsEcharts: energy } = options;
  // Keeps the list's order, whatever the order of the options. The filter is also what allows the
  // "!" at options[key] below, and with nothing left the whole card is dropped rather than drawn
  // empty.
  const areas = eChartLinesList.filter(({ key }) => options[key]);
  return (
    <>
      {areas.length > 0 && (
        <View style={styles.box}>
          {areas.map(({ key, label, unit, type }) => (
            <View key={key}>
              {label !== '' && <ChartTitle unit={unit}>{t(label)}</ChartTitle>}
              <ThemedText style={styles.mode}>{t(type)}</ThemedText>
              <LineChart of={options[key]!} hasLegend />
            </View>
          ))}
        </View>
      )}
      {water && (
        <View style={styles.box}>
          <ChartTitle unit="mL">{t('t_water_consumption_in_the_last_7_days')}</ChartTitle>
          <LineChart of={water} />
        </View>
      )}
      {energy && (
        <View style={styles.box}>
          <ChartTitle unit="Wh">{t('t_electricity_consumption_in_the_last_7_days')}</ChartTitle>
          <LineChart of={energy} hasLegend />
        </View>
      )}
    </>
  );
}

/** What a chart shows, and in which unit. */
export const ChartTitle = ({ unit, children }: { unit: string; children: ReactNode }) => (
  <ThemedText style={styles.title}>
    {children}
    <ThemedText style={styles.unit}>{` ${preventAutoLineBreak(`(${unit})`)}`}</ThemedText>
  </ThemedText>
);

/**
 * The legend takes its entries from the chart's series, so it needs no data of its own.
 */
interface LineChartProps {
  of: ChartEntry;
  hasLegend?: boolean;
}

/** Of a page's content, with its edges. */
export const useColumnWidth = () =>
  Math.min(useWindowDimensions().width, designTokens.COLUMN_VIEW_STYLE.maxWidth);

const GREY = '#999';

/**
 * What is drawn later lies on top: first the grid, then the texts, the lines and the dots. The
 * keys need tick texts that differ within a chart, and series names that differ too, since a line
 * is keyed by its name and a dot by name and x.
 */
function LineChart({ of: { xAxis, series }, hasLegend = false }: LineChartProps) {
  // A column 390 wide leaves 326 for the drawing. The layout and the Svg must get the same width,
  // or the points would miss the canvas.
  const width = useColumnWidth() - 64;
  // A tick's text ends 5 to the left of its grid line, and sits 4 lower because y is the baseline
  // of the letters, not their middle.
  const { ticks, labels, lines } = layOutChart(xAxis.data, series, width, useFramedScale());
  return (
    <View style={styles.chart}>
      <Svg width={width} height={CHART_HEIGHT}>
        {ticks.marks.map(({ y, text }) => (
          <Line key={text} x1={ticks.left} x2={ticks.right} y1={y} y2={y} stroke="#E5E5E5" />
        ))}
        {ticks.marks.map(({ y, text }) => (
          <Text
            key={text}
            x={ticks.left - 5}
            y={y + 4}
            fontSize={ticks.fontSize}
            fill={GREY}
            textAnchor="end"
          >
            {text}
          </Text>
        ))}
        {labels.marks.map(({ x, text }) => (
          <Text
            key={x}
            x={x}
            y={labels.y}
            fontSize={labels.fontSize}
            fill={GREY}
            textAnchor="middle"
          >
            {text}
          </Text>
        ))}
        {lines.map(({ name, color, points }) => (
          <Polyline
            key={name}
            points={points.map(({ x, y }) => `${x},${y}`).join(' ')}
            stroke={color}
            strokeWidth={2}
            fill="none"
          />
        ))}
        {lines.flatMap(({ name, color, points }) =>
          points.map(({ x, y }) => <Circle key={name + x} cx={x} cy={y} r={4} fill={color} />),
        )}
      </Svg>
      {hasLegend && <Legend entries={series} isRound />}
    </View>
  );
}

/**
 * Name and colour together are the key, so two entries may share one of them, but not both.
 */
interface LegendProps {
  entries: { name: string; color: string }[];
  isRound?: boolean;
}

/** Which colour stands for what. */
export const Legend = ({ entries, isRound = false }: LegendProps) => (
  <View style={styles.legend}>
    {entries.map(({ name, color }) => (
      <View key={name + color} style={styles.entry}>
        <View style={[styles.mark, isRound && styles.round, { backgroundColor: color }]} />
        <ThemedText style={styles.name}>{name}</ThemedText>
      </View>
    ))}
  </View>
);

/**
 * The round mark is a circle only as long as its radius, 5, is half of the mark's 10.
 */
const styles = StyleSheet.create({
  box: designTokens.CARD_VIEW_STYLE,
  title: designTokens.SECTION_TITLE_TEXT_STYLE,
  unit: { fontSize: 13, fontWeight: '400', color: designTokens.TEXT_COLOR_SECONDARY },
  mode: { marginTop: 8, fontSize: 12, lineHeight: 16, textAlign: 'right' },
  chart: { alignItems: 'center' },
  legend: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: 16,
    rowGap: 4,
    paddingVertical: 8,
  },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  mark: { width: 10, height: 10, borderRadius: 2 },
  round: { borderRadius: 5 },
  name: { fontSize: 12, lineHeight: 16, color: '#666' },
});
