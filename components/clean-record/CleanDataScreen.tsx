/*
 * Shows one past run under two tabs, figures and jobs, and hands both on to the PDF page. The run
 * comes in as a route parameter; its id then loads the detail and the job list side by side. The
 * export takes whatever has been loaded by the time it is pressed.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type CleanRecordItem, getCleanLogsDetailApi } from '@/api/clean';
import { getTaskReportApi } from '@/api/task';
import { dataOf, listOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { ExportBar } from '@/components/reports/ExportBar';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { SegmentedButtons } from '@/components/widgets/SegmentedButtons';
import { readRecordParam, writeRecordParam } from '@/lib/route-record';
import { useAppTranslation } from '@/locales';
import { useUserStore } from '@/stores';
import { DetailFigures } from './DetailFigures';
import { JobQueue } from './JobQueue';

/** A past run of a task: its figures, and its jobs on their maps. */
export function CleanDataScreen() {
  const { t } = useAppTranslation();
  const { item } = useLocalSearchParams();
  // Read once, on the first render, so the run stays the same object while the screen is open.
  const [run] = useState<Partial<CleanRecordItem>>(() => readRecordParam(item) ?? {});
  const [tab, setTab] = useState('0');
  // Held here and not in JobQueue, which is unmounted on the other tab and would forget the
  // choice.
  const [chosen, setChosen] = useState(0);
  const [handOver] = useHandOver();
  const robotId = useFirstRobotId();

  // Once the server has ended the session there is no token, and nothing to ask.
  const token = useUserStore((state) => state.token);
  const { id } = run;
  const canAsk = !!id && !!token;
  const askDetail = () => dataOf(getCleanLogsDetailApi({ id: id! }));
  // Without an id or a token there is no function to call. Both are dependencies, so a change of
  // either asks again.
  const detail = useLoad(canAsk ? askDetail : undefined, [id, token]);
  const jobs = useLoad(canAsk ? () => listOf(getTaskReportApi({ reportId: id })) : undefined, [
    id,
    token,
  ]);
  // A run without an id has no detail to wait for: the empty object lets DetailFigures show what
  // the run itself tells. With an id this stays undefined until the answer is there, and
  // StatePanel takes the place of the figures.
  const shownDetail = id ? detail.data : {};

  // Does nothing for a run without an id. A detail or job list that hasn't arrived goes along as
  // an empty object or list, so the parameters can be written at any time.
  const openPdf = () =>
    id &&
    handOver({
      pathname: '/clean-record/clean-data-pdf',
      params: {
        cleanDetail: writeRecordParam(detail.data ?? {}),
        dataInfo: writeRecordParam(run),
        cleanList: writeRecordParam(jobs.data ?? []),
        id: robotId,
      },
    });

  return (
    <CommonPage backgroundColor={colors.ground} dismissKeyboardOnPress={false}>
      <NavBar title={t('t_clean_data')} />
      <SegmentedButtons
        list={[
          { value: '0', label: t('t_clean_data') },
          { value: '1', label: t('t_execute_queue') },
        ]}
        value={tab}
        onValueChange={setTab}
        showDivider={false}
      />
      <View style={[designTokens.COLUMN_VIEW_STYLE, styles.page]}>
        {tab === '1' ? (
          <JobQueue
            jobs={id ? jobs : { ...jobs, state: 'failed', data: undefined }}
            chosen={chosen}
            onChoose={setChosen}
          />
        ) : shownDetail ? (
          <DetailFigures detail={shownDetail} run={run} />
        ) : (
          <StatePanel of={detail} />
        )}
      </View>
      <ExportBar onPress={openPdf} />
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingHorizontal: 16, paddingTop: 8, gap: 12 },
});
