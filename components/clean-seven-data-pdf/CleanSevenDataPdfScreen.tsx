/*
 * Builds the seven-day report from its route parameters alone, without a request. The entry for
 * all modes together is split from those of single modes: the first fills the tiles, the others
 * become shares of one field for each ring and bar. The geometry is worked out by layOutRing and
 * layOutBar, and the components here only draw the outlines and percentages they return.
 * ReportPreview receives the whole as a render function.
 */
import { useLocalSearchParams } from 'expo-router';
import { type ReactNode, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import type { SevenDayCleanData } from '@/api/clean';
import {
  ChartTitle,
  CommonLineCharts,
  Legend,
  type SevenDayChartOption,
} from '@/components/reports/LineCharts';
import { ReportPreview } from '@/components/reports/ReportPreview';
import { modeType } from '@/components/reports/report-tables';
import { TotalTiles } from '@/components/reports/TotalTiles';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { readRecordParam } from '@/lib/route-record';
import { useAppTranslation } from '@/locales';
import { barTitles, layOutBar, ringTitles, type Share, sharesOf, splitTotals } from './mode-shares';
import { layOutRing } from './ring';

/** What a robot did in the last seven days, to be kept as a PDF. */
export function CleanSevenDataPdfScreen() {
  const { t } = useAppTranslation();
  const { dataInfo, eOptions } = useLocalSearchParams();
  // If nothing can be read from the parameter, the two defaults give an empty list, and the report
  // is drawn without modes. Decoding runs again only when the raw text changes.
  const { total = [] } = useMemo(
    () => readRecordParam<SevenDayCleanData>(dataInfo) ?? {},
    [dataInfo],
  );
  const charts = useMemo(() => readRecordParam<SevenDayChartOption>(eOptions) ?? {}, [eOptions]);

  // Totals for the modes 100, 1 and 2 give the first as "all" and the other two as "modes". Were
  // 100 left among the modes, it would count everything a second time in the rings and bars.
  const { all, modes } = splitTotals(total);
  // One legend serves both cards: sharesOf keeps each mode in order whatever the field, so names
  // and colours would be the same for another key than "area".
  const legend = (
    <Legend
      entries={sharesOf(modes, 'area').map(({ mode, color }) => {
        const name = modeType[mode];
        return { name: name ? t(name) : '', color };
      })}
    />
  );
  return (
    <ReportPreview
      prefix="Task_Reports_7Day_"
      background="page"
      renderReport={() => (
        <View style={styles.cards}>
          <TotalTiles total={all} asCards />
          <View style={styles.card}>
            {ringTitles.map(({ key, label, unit }) => (
              <View key={key}>
                <ChartTitle unit={unit}>{t(label)}</ChartTitle>
                <Ring shares={sharesOf(modes, key)} />
              </View>
            ))}
            {legend}
          </View>
          <View style={styles.card}>
            {barTitles.map(({ key, label, unit }) => (
              <View key={key}>
                <ChartTitle unit={unit === 't_cishu' ? t(unit) : unit}>{t(label)}</ChartTitle>
                <Bar shares={sharesOf(modes, key)} />
              </View>
            ))}
            {legend}
          </View>
          <CommonLineCharts options={charts} />
        </View>
      )}
    />
  );
}

/**
 * Gives a radius of (160 - 20) / 2 = 70 and a hole of about 46.7, so the band is about 23.3 wide.
 * The drawing must be as large as the size given to layOutRing, or the centre would be off.
 */
const RING_SIZE = 160;

function Ring({ shares }: { shares: Share[] }) {
  // There is one path for each share, an empty one for a share of zero, so the index of a share
  // also finds its outline.
  const { centre, radius, hole, isEmpty, paths } = layOutRing(
    shares.map(({ value }) => value),
    RING_SIZE,
  );
  // Later shapes cover earlier ones: the white disc must come last to turn the wedges into a ring.
  // When there is nothing to share out, a grey disc below it makes a plain ring. The values beside
  // it include the zeros.
  return (
    <View style={styles.ring}>
      <Svg width={RING_SIZE} height={RING_SIZE} style={styles.chart}>
        {isEmpty && <Circle cx={centre} cy={centre} r={radius} fill="#ccc" />}
        {shares.map(({ mode, color }, i) => (
          <Path key={mode} d={paths[i]} fill={color} />
        ))}
        <Circle cx={centre} cy={centre} r={hole} fill={colors.white} />
      </Svg>
      <View style={styles.gap} />
      <View style={styles.values}>
        {shares.map(({ mode, value, color }) => (
          <View key={mode} style={styles.value}>
            <View style={[styles.mark, { backgroundColor: color }]} />
            <ThemedText isFramed style={styles.text}>
              {value}
            </ThemedText>
          </View>
        ))}
      </View>
    </View>
  );
}

function Bar({ shares }: { shares: Share[] }) {
  // Values of 2, 0 and 6 give a sum of 8 and two parts, 25% and 75% wide, with their numbers at
  // 12.5% and 62.5%.
  const { sum, parts } = layOutBar(shares);
  // The numbers follow all the coloured parts, so that no part covers them, and are placed
  // absolutely, so that they take no width from the row. With a sum of zero there are no parts,
  // and a single 0 stands in the middle.
  return (
    <View style={styles.bar}>
      {parts.map(({ mode, color, width }) => (
        <View key={mode} style={{ width: `${width}%`, backgroundColor: color }} />
      ))}
      {parts.map(({ mode, value, middle }) => (
        <View key={mode} style={[styles.place, { left: `${middle}%` }]}>
          <Figure>{value}</Figure>
        </View>
      ))}
      {sum <= 0 && (
        <View style={[styles.place, styles.middle]}>
          <Figure>{sum}</Figure>
        </View>
      )}
    </View>
  );
}

/**
 * Its width of 80 reaches 40 to each side of a place that has no width, which centres the number
 * on that point even where its part is narrower than the text.
 */
const Figure = ({ children }: { children: ReactNode }) => (
  <ThemedText isFramed style={styles.number}>
    {children}
  </ThemedText>
);

/**
 * The parts of a bar set no height and stretch to its 24; the hidden overflow gives the outer ones
 * their round ends.
 */
const styles = StyleSheet.create({
  cards: { gap: 12 },
  card: { ...designTokens.CARD_VIEW_STYLE, gap: 14 },
  ring: { flexDirection: 'row', alignItems: 'center' },
  /** Less on a narrow page. */
  gap: { flexShrink: 1, width: 50 },
  /** Else a browser cuts it on a narrow page. */
  chart: { flexShrink: 0 },
  values: { gap: 10 },
  value: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  mark: { width: 10, height: 10 },
  text: { fontSize: 14, lineHeight: 20 },
  bar: {
    height: 24,
    marginTop: 8,
    borderRadius: 12,
    overflow: 'hidden',
    flexDirection: 'row',
    backgroundColor: '#EEF0F3',
  },
  /** Without a width of its own: its text stands on the place from both sides. */
  place: {
    position: 'absolute',
    width: 0,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
  },
  middle: { left: '50%' },
  number: { width: 80, fontSize: 12, lineHeight: 24, fontWeight: '700', textAlign: 'center' },
});
