/*
 * Shows the report held as opened for the current robot, on one of two tabs, or an empty panel
 * with a way back if there is none. The report and the tab come from the store, so both outlive
 * this screen; the chosen job is state of the screen itself and goes down to the jobs tab, which
 * reports presses back. The screen sends no request of its own.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { SegmentedButtons } from '@/components/widgets/SegmentedButtons';
import { useAppTranslation } from '@/locales';
import { useLocaleRobotStore } from '@/stores/locale';
import {
  reportsOf,
  type SummaryTab,
  useCleanReportStore,
} from '@/stores/locale/clean-report-store';
import { ReportFigures } from './ReportFigures';
import { ReportJobs } from './ReportJobs';

/** Also after a reload in a browser, when the list is not below. */
const back = () => router.dismissTo('/pages-locale/clean-report');

/** The report that the list has opened: its figures, and its jobs on their maps. */
export function SummaryScreen() {
  const { t } = useAppTranslation();
  const robotBatch = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch);
  // Looked up by robotBatch, so a report opened for one robot counts as none as soon as another
  // robot is set.
  const opened = useCleanReportStore((held) => reportsOf(robotBatch, held).opened);
  const tab = useCleanReportStore(({ summaryTab }) => summaryTab);
  /** The place of the job whose coverage shows: ids may be missing, or there twice. */
  const [chosen, setChosen] = useState<number>();

  // The bottom edge is given up on the jobs tab alone, because ReportJobs adds the bottom inset to
  // its own list. The figures and the empty panel keep the default edges.
  return (
    <CommonPage
      // The panel of jobs reaches the foot of the window.
      edges={opened && tab === 'execution' ? ['top'] : undefined}
      backgroundColor={colors.ground}
      dismissKeyboardOnPress={false}
    >
      <SwipeBack enabled={false} />
      <NavBar
        title={opened?.report.taskCode || t('t_clean_report_summary')}
        titleLines={2}
        onBack={back}
      />
      {opened ? (
        <>
          <SegmentedButtons
            list={[
              { value: 'statistics', label: t('t_clean_data') },
              { value: 'execution', label: t('t_task_detail') },
            ]}
            value={tab}
            onValueChange={(value) => {
              useCleanReportStore.setState({ summaryTab: value as SummaryTab });
              // ReportJobs unmounts on the other tab and starts again at place 0. A choice of 5
              // left here would then mark card 5 beside the map of job 0.
              setChosen(undefined);
            }}
            showDivider={false}
          />
          <View style={styles.page}>
            {tab === 'statistics' ? (
              <ScrollView
                showsVerticalScrollIndicator={false}
                contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}
              >
                <ReportFigures report={opened.report} />
              </ScrollView>
            ) : (
              <ReportJobs {...opened} chosen={chosen} onChoose={setChosen} />
            )}
          </View>
        </>
      ) : (
        <StatePanel
          of={{ state: 'empty' }}
          emptyTitle={t('t_common_missing_data_title')}
          emptyDescription={t('t_no_data')}
          emptyAction={{ title: t('t_common_back'), onPress: back }}
        />
      )}
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
});
