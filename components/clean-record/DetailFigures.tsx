/*
 * Shows a run's result as a gauge with a list of figures below it. The detail from the server and
 * the run from the list are merged into rows by detailRows, and this component lays them out.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import type { CleanLogDetail, CleanRecordItem } from '@/api/clean';
import { FigureRow } from '@/components/reports/FigureRow';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import { detailRows, outcomeColor } from './detail-rows';
import { GaugeChart } from './GaugeChart';
import { HintButton } from './HintButton';

interface DetailFiguresProps {
  /**
   * May be an empty object: the gauge then stands at 0 with no status below it.
   */
  detail: CleanLogDetail;
  /** As the list has it. */
  run: Partial<CleanRecordItem>;
}

/** How far a run came, and its figures. */
export function DetailFigures({ detail, run }: DetailFiguresProps) {
  const { t } = useAppTranslation();
  // Shared by the gauge and the done part of a row, so both tell the same outcome.
  const color = outcomeColor(run);
  // Labels serve as keys, so no two rows may have the same one. The divider belongs to the fourth
  // row, which ties it to the order of detailRows. The no-break space keeps a unit on the line of
  // its value.
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <View style={styles.gauge}>
        <GaugeChart percent={detail.percent || 0} text={detail.status ?? ''} color={color} />
      </View>
      <View style={styles.rows}>
        {detailRows(detail, run).map(({ label, figure, done, hint }, i) => (
          <FigureRow
            key={label}
            label={t(label)}
            hint={hint && <HintButton hint={t(hint)} />}
            divided={i === 3}
          >
            {done && <ThemedText style={[styles.done, { color }]}>{done}</ThemedText>}
            {figure.value}
            {figure.unit && <ThemedText style={styles.unit}>{`\u00a0${figure.unit}`}</ThemedText>}
          </FigureRow>
        ))}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: 12, paddingBottom: 12 },
  gauge: { ...designTokens.CARD_VIEW_STYLE, paddingTop: 0 },
  rows: { ...designTokens.CARD_VIEW_STYLE, paddingVertical: 4 },
  done: { fontSize: 15, lineHeight: 20 },
  unit: { fontSize: 12, lineHeight: 20, color: designTokens.TEXT_COLOR_MUTED },
});
