/*
 * Loads a robot's totals and daily figures for the week, arranges them for its model, and shows
 * them as swiped tiles and line charts. One answer feeds both. The export passes the same arranged
 * values on as route parameters, so the next page can draw them without loading or arranging
 * anything again.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { getCleanLogsreportweekdataApi } from '@/api/clean';
import { dataOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { ExportBar } from '@/components/reports/ExportBar';
import { CommonLineCharts, useColumnWidth } from '@/components/reports/LineCharts';
import { modeType } from '@/components/reports/report-tables';
import { TotalTiles } from '@/components/reports/TotalTiles';
import { useHandOver } from '@/components/shell/use-hand-over';
import { useRouteRobotId } from '@/components/shell/use-route-robot-id';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { writeRecordParam } from '@/lib/route-record';
import { recordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useRobotModel } from '@/stores/robot-store';
import { Swiper } from './Swiper';
import { arrangeTotals, chartsOf } from './seven-days';

const MARGIN = 16;

/** What a robot did in the last seven days, as the fleet server adds it up. */
export function CleanSevenDataScreen() {
  const { t } = useAppTranslation();
  const id = useRouteRobotId();
  const model = useRobotModel();
  // The margin goes off both sides: a column of 375 leaves pages 343 wide.
  const width = useColumnWidth() - 2 * MARGIN;
  const [handOver] = useHandOver();
  // Without an id there is no loader and so no request; a new id loads again.
  const week = useLoad(id ? () => dataOf(getCleanLogsreportweekdataApi({ id })) : null, [id]);
  const total = arrangeTotals(recordsOf(week.data?.total), model);
  // Until an answer is there, the charts get an empty set of options.
  const charts = week.data ? chartsOf(week.data, model, t) : {};

  const openPdf = () =>
    handOver({
      pathname: '/clean-record/clean-seven-data-pdf',
      params: {
        dataInfo: writeRecordParam({ ...week.data, total }),
        eOptions: writeRecordParam(charts),
        id,
      },
    });

  // The state panel needs an id, since without one there is no load to report on. The swiper waits
  // for at least one total. A mode without a known name leaves its heading empty but still shows
  // its tiles.
  return (
    <CommonPage backgroundColor={colors.ground} dismissKeyboardOnPress={false}>
      <NavBar title={t('t_seven_days_data')} />
      <ScrollView contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}>
        {id !== '' && <StatePanel of={week} />}
        {total.length > 0 && (
          <Swiper
            data={total}
            width={width}
            renderItem={(entry) => {
              const name = modeType[entry.mode];
              return (
                <View style={styles.total}>
                  <ThemedText style={styles.mode}>{name && t(name)}</ThemedText>
                  <TotalTiles total={entry} />
                </View>
              );
            }}
          />
        )}
        <CommonLineCharts options={charts} />
      </ScrollView>
      <ExportBar onPress={openPdf} />
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  total: { paddingHorizontal: 16, paddingVertical: 12, gap: 8 },
  mode: designTokens.SECTION_TITLE_TEXT_STYLE,
});
