/*
 * Lists the reports of the connected robot page by page and opens one of them. A page that is
 * asked for goes through the wanted ref into the loader, and its answer is kept in the report
 * store under the robot's batch, from where a later visit can show it at once. Opening a report
 * first fetches its jobs, then puts both into the store and moves on to the summary. Turning a
 * page, pulling to reload and returning to the app share one loader, but show their progress
 * differently.
 */
import { router } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import { type CleanReport, getHistoryTackDetailList, getReportQueue } from '@/api-locale/task';
import { dataOf, listOf, tellFailure } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { PageFoot } from '@/components/page/PageFoot';
import { StatePanel } from '@/components/page/StatePanel';
import { useAppReturn } from '@/components/page/use-app-return';
import { useLoad } from '@/components/page/use-load';
import { normalizeCleanReportListData } from '@/components/reports/robot-report';
import { SevenDayBar } from '@/components/reports/SevenDayBar';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { CommonPagination } from '@/components/widgets/CommonPagination';
import { logFailure } from '@/lib/log';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { ReloadControl } from '@/platform/reload-control';
import { useLocaleRobotStore } from '@/stores/locale';
import {
  type ReportPage,
  reportsOf,
  useCleanReportStore,
} from '@/stores/locale/clean-report-store';
import { CleanReportRow } from './CleanReportRow';

const LOG = '[clean-report]';
/**
 * Used for the request, for the count of pages and for the first drawing, which must agree.
 */
const PAGE_SIZE = 12;

/**
 * Rounds up, so 25 runs make 3 pages. An empty list still counts as one page.
 */
const countPages = (total: number) => Math.max(1, Math.ceil(total / PAGE_SIZE));

/** Gives the last page in place of one that the robot no longer has. */
async function askPage(pageNo: number): Promise<ReportPage> {
  const answer = await dataOf(getHistoryTackDetailList({ pageNo, pageSize: PAGE_SIZE }));
  const { list: reports, total } = normalizeCleanReportListData(answer);
  const last = countPages(total);
  // Page 5 of 25 runs is beyond the last one, so page 3 is asked for instead. That call checks
  // again, in case the total has shrunk meanwhile. A total of 0 ends it with the empty answer.
  return total > 0 && pageNo > last ? askPage(last) : { reports, pageNo, total };
}

/** What the robot on whose own network the phone is has cleaned, run by run. */
export function CleanReportScreen() {
  const { t } = useAppTranslation();
  const robotBatch = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch);
  // Read once, when the screen is set up, and not subscribed to: pages that are kept later reach
  // the list through the loader, not through this value.
  const [former] = useState(() => reportsOf(robotBatch, useCleanReportStore.getState()).page);

  /** The page to ask for next; without it the first. */
  const wanted = useRef<number>(undefined);
  const list = useLoad(
    async (signal) => {
      // Taken and cleared before the request goes out. A load that nobody set a page for, as after
      // a change of robot, thus starts at page 1 and not at a leftover number.
      const pageNo = wanted.current ?? 1;
      wanted.current = undefined;
      const page = await askPage(pageNo);
      // An answer that has been given up must not replace the page that is kept for this robot.
      if (!signal.aborted) useCleanReportStore.getState().keep(robotBatch, { page });
      return page;
    },
    [robotBatch],
    { former, isEmpty: ({ reports }) => reports.length === 0, log: LOG },
  );
  const { reports = [], pageNo = 1, total = 0 } = list.data ?? {};
  // The page has to be set before the reload starts, because the loader reads it right away.
  const load = (page: number) => {
    wanted.current = page;
    return list.reload();
  };
  // Only page turns go through this wrapper. The list can so tell them from a pull: a turn dims
  // the old rows under a large spinner, a pull shows the reload control.
  const [turnTo, isTurning] = useSingleFlight(load);
  useAppReturn(() => {
    // Without this, coming back to the app would throw the user back to the first page.
    wanted.current = pageNo;
    list.renew();
  });

  const rows = useRef<FlatList<CleanReport>>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page starts at its top
  useEffect(() => rows.current?.scrollToOffset({ offset: 0, animated: true }), [pageNo]);

  const [handOver, isOpening] = useHandOver();
  // Stays set after the opening has ended, so a row is busy only if isOpening holds as well.
  const [opened, setOpened] = useState('');
  // The inner function returns the step that leaves the page. It stores the report and its jobs
  // before it navigates, so they are there when the summary is drawn. After a failure it returns
  // nothing, and the user stays on the list with a message.
  const open = (report: CleanReport) =>
    handOver(async () => {
      const { reportId } = report;
      setOpened(reportId);
      try {
        const jobs = await listOf(getReportQueue({ reportId }));
        return () => {
          useCleanReportStore.getState().keep(robotBatch, { opened: { report, jobs } });
          router.push('/pages-locale/clean-report/summary');
        };
      } catch (error) {
        logFailure(LOG, error);
        tellFailure(error, 't_common_try_again_later');
      }
    });

  return (
    <CommonPage backgroundColor={colors.ground} dismissKeyboardOnPress={false}>
      <SwipeBack enabled={false} />
      <NavBar title={t('t_clean_record')} />
      <View style={styles.page}>
        <SevenDayBar href="/pages-locale/clean-report/seven-day" />
        <FlatList
          ref={rows}
          initialNumToRender={PAGE_SIZE}
          data={reports}
          keyExtractor={({ reportId }) => reportId}
          renderItem={({ item }) => (
            <CleanReportRow
              report={item}
              isOpening={isOpening && item.reportId === opened}
              onPress={() => open(item)}
            />
          )}
          showsVerticalScrollIndicator={false}
          refreshControl={
            <ReloadControl
              refreshing={list.reloading && !isTurning}
              onReload={() => load(pageNo)}
            />
          }
          ListEmptyComponent={
            <StatePanel of={list} emptyDescription={t('t_common_try_again_later')} />
          }
          style={isTurning && styles.former}
          contentContainerStyle={[designTokens.PAGE_CONTENT_STYLE, styles.list]}
        />
        {isTurning && <ActivityIndicator size="large" color={colors.tint} style={styles.turning} />}
      </View>
      {reports.length > 0 && (
        <PageFoot>
          <CommonPagination
            currentPage={pageNo}
            totalPages={countPages(total)}
            isLoading={list.reloading}
            onChangePage={turnTo}
          />
        </PageFoot>
      )}
    </CommonPage>
  );
}

/**
 * The spinner covers the whole page area but lets touches through to what lies beneath it.
 */
const styles = StyleSheet.create({
  page: { flex: 1, paddingTop: 8 },
  list: { paddingTop: 12 },
  former: { opacity: 0.5 },
  turning: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
