import { ScrollView, StyleSheet, View } from 'react-native';
import type { CleanLogDetail, CleanRecordItem } from '@/api/clean';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import { detailRows, outcomeColor } from './detail-rows';
import { GaugeChart } from './GaugeChart';
import { HintButton } from './HintButton';

interface DetailFiguresProps {
  detail: CleanLogDetail;
  /** As the list has it. */
  run: Partial<CleanRecordItem>;
}

/** How far a run came, and its figures. */
export function DetailFigures({ detail, run }: DetailFiguresProps) {
  const { t } = useAppTranslation();
  const color = outcomeColor(run);
  return (
    <>
      <View style={[styles.card, styles.gauge]}>
        <GaugeChart percent={detail.percent || 0} text={detail.status ?? ''} color={color} />
      </View>
      <ScrollView style={[styles.card, styles.rows]} contentContainerStyle={styles.content}>
        {detailRows(detail, run).map(({ label, figure, done, hint }, i) => (
          <View key={label} style={[styles.row, i === 2 && styles.divided]}>
            <View style={styles.label}>
              <ThemedText style={styles.labelText}>{t(label)}</ThemedText>
              {hint && <HintButton hint={t(hint)} />}
            </View>
            <ThemedText style={styles.value}>
              {done && <ThemedText style={[styles.value, { color }]}>{done}</ThemedText>}
              {figure.value}
              {figure.unit && <ThemedText style={styles.unit}>{`\u00a0${figure.unit}`}</ThemedText>}
            </ThemedText>
          </View>
        ))}
      </ScrollView>
    </>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 12, backgroundColor: colors.white },
  gauge: { paddingBottom: 12 },
  rows: { flex: 1 },
  content: { paddingHorizontal: 16, paddingVertical: 8 },
  row: {
    minHeight: 40,
    paddingVertical: 8,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  divided: { borderBottomWidth: 1, borderBottomColor: colors.border },
  label: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  labelText: {
    flexShrink: 1,
    fontSize: 14,
    lineHeight: 20,
    color: designTokens.TEXT_COLOR_SECONDARY,
  },
  value: { flexShrink: 1, fontSize: 15, lineHeight: 22, textAlign: 'right' },
  unit: { fontSize: 12, lineHeight: 22, color: designTokens.TEXT_COLOR_MUTED },
});
