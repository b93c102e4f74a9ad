/*
 * Lays out the report of a past run and passes it to `ReportPreview` as a function, which draws it
 * both for reading and as a copy for the export. The data comes from three route parameters; a
 * missing one falls back to an empty object or list, so the screen can open without them. In the
 * copy each job block tells when its map is drawn, and `untilDrawn` holds the export back until
 * all have done so or the time is up.
 */
import { useLocalSearchParams } from 'expo-router';
import { useRef, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import type { CleanLogDetail, CleanRecordItem } from '@/api/clean';
import type { CleanReportJob } from '@/api/task';
import { ReportPreview } from '@/components/reports/ReportPreview';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { parseTime } from '@/lib/parse-time';
import { pause } from '@/lib/pause';
import { preventAutoLineBreak } from '@/lib/prevent-auto-line-break';
import { readRecordParam } from '@/lib/route-record';
import { useAppTranslation } from '@/locales';
import { JobBlock } from './JobBlock';
import { infoRows, type Metric, metrics } from './run-figures';

/**
 * Covers all maps of one export together, not each map.
 */
const DRAWING_TIMEOUT_MS = 10_000;

/** A past run of a task, to be kept as a PDF. */
export function CleanDataPdfScreen() {
  const { t } = useAppTranslation();
  const { cleanDetail, dataInfo, cleanList } = useLocalSearchParams();
  // Read in the initializer, so the parameters are parsed once per mount and later renders keep
  // the same objects.
  const [detail] = useState(() => readRecordParam<CleanLogDetail>(cleanDetail) ?? {});
  const [run] = useState<Partial<CleanRecordItem>>(() => readRecordParam(dataInfo) ?? {});
  const [jobs] = useState(() => readRecordParam<CleanReportJob[]>(cleanList) ?? []);

  /** Places of the jobs in the copy whose maps are drawn: ids may be missing, or there twice. */
  const drawn = useRef(new Set<number>());
  // Polls the ref, which grows without a render. A set counts a place once even if its map reports
  // twice: with three jobs, places 0, 1 and 1 are not enough. Without jobs it returns at once.
  const untilDrawn = async () => {
    const end = Date.now() + DRAWING_TIMEOUT_MS;
    while (drawn.current.size < jobs.length) {
      // Throwing lets the caller tell a failed wait from a finished one.
      if (Date.now() > end) throw new Error('the maps took too long');
      await pause(100);
    }
  };

  const [from, to] = [run.startTime, run.endTime].map((time) =>
    preventAutoLineBreak(parseTime(time, '{y}/{m}/{d}\u00a0{h}:{i}:{s}')),
  );
  return (
    <ReportPreview
      prefix="Task_Reports_"
      background="band"
      untilDrawn={untilDrawn}
      renderReport={(isCopy) => (
        <View style={styles.cards}>
          <View style={styles.card}>
            <ThemedText style={styles.title}>{t('t_task_info')}</ThemedText>
            <ThemedText isFramed style={styles.time}>
              {`${from} - ${to}`}
            </ThemedText>
            {infoRows(detail).map(({ label, figure: { value, unit } }) => (
              <View key={label} style={styles.row}>
                <ThemedText style={styles.label}>{t(label)}</ThemedText>
                <ThemedText style={styles.text}>
                  {unit ? `${value}\u00a0${unit}` : value}
                </ThemedText>
              </View>
            ))}
          </View>
          <View style={[styles.card, styles.grid]}>
            {metrics(detail).map((metric, i) => (
              <MetricCell
                key={metric.label}
                metric={metric}
                isLeft={i % 2 === 0}
                isLast={i === 8}
              />
            ))}
          </View>
          <View style={styles.card}>
            <ThemedText style={styles.title}>{t('t_task_detail')}</ThemedText>
            {jobs.map((job, place) => (
              <JobBlock
                key={String(place)}
                job={job}
                onMapDrawn={isCopy ? () => drawn.current.add(place) : undefined}
              />
            ))}
          </View>
        </View>
      )}
    />
  );
}

interface MetricCellProps {
  metric: Metric;
  /**
   * True for even indexes, which fill the left column and carry the line between the columns.
   */
  isLeft: boolean;
  /**
   * True for index 8. In two columns this ninth cell stands alone in the fifth row, and it goes
   * without a line below.
   */
  isLast: boolean;
}

/**
 * `done` is optional and comes before the value inside the same text, so both flow as one line;
 * its colour tells whether all was done.
 */
function MetricCell({ metric: { label, icon, figure, done }, isLeft, isLast }: MetricCellProps) {
  const { t } = useAppTranslation();
  // The default keeps a figure without a unit from printing the word `undefined`.
  const { value, unit = '' } = figure;
  // With large letters each cell takes the full width, so the line between the columns is left
  // out.
  const isLarge = useLargeLetters();
  return (
    <View
      style={[
        styles.cell,
        isLarge ? styles.ownLine : isLeft && styles.left,
        !isLast && styles.upper,
      ]}
    >
      <View style={styles.cellTitle}>
        <Image source={{ uri: icon }} resizeMode="contain" fadeDuration={0} style={styles.icon} />
        <ThemedText style={[styles.label, styles.cellLabel]}>{t(label)}</ThemedText>
      </View>
      <ThemedText style={styles.value}>
        {done && (
          <ThemedText style={[styles.value, { color: done.isAll ? '#3AD17B' : '#FF6A6A' }]}>
            {done.value}
          </ThemedText>
        )}
        {value}
        <ThemedText style={styles.unit}>{` ${unit === 't_cishu' ? t(unit) : unit}`}</ThemedText>
      </ThemedText>
    </View>
  );
}

const DIVIDER = colors.border;

/**
 * `ownLine` is applied after `cell`, so its width wins over the 50%. The automatic left margin of
 * `text` keeps a value at the right edge even when it wraps below its label. `unit` has the line
 * height of `value`, so the small letters do not change the height of the line.
 */
const styles = StyleSheet.create({
  cards: { gap: 12 },
  card: designTokens.CARD_VIEW_STYLE,
  title: designTokens.SECTION_TITLE_TEXT_STYLE,
  time: { marginTop: 8, fontSize: 14, lineHeight: 20, color: designTokens.TEXT_COLOR_SECONDARY },
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 16,
    marginTop: 10,
  },
  label: { fontSize: 14, lineHeight: 20, color: designTokens.TEXT_COLOR_SECONDARY },
  text: { flexShrink: 1, marginLeft: 'auto', fontSize: 14, lineHeight: 20, textAlign: 'right' },
  grid: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: 0, paddingVertical: 4 },
  cell: {
    width: '50%',
    paddingHorizontal: 12,
    paddingVertical: 12,
    gap: 4,
    justifyContent: 'space-between',
  },
  ownLine: { width: '100%' },
  left: { borderRightWidth: 1, borderRightColor: DIVIDER },
  upper: { borderBottomWidth: 1, borderBottomColor: DIVIDER },
  cellTitle: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  icon: { width: 19, height: 19 },
  cellLabel: { flexShrink: 1, minWidth: 0, fontSize: 12, lineHeight: 16 },
  value: { fontSize: 22, lineHeight: 30, fontWeight: '600' },
  unit: { fontSize: 12, lineHeight: 30, color: designTokens.TEXT_COLOR_SECONDARY },
});
