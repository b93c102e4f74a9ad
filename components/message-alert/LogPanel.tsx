/*
 * Shows a robot log as rows under a choice of periods, with page buttons at the foot. The period
 * and page form one query, and each change of it makes `useLoad` ask the given log for that page.
 * The latest answer is also copied into `last`, which feeds the rows during a load and the page
 * count throughout. Pulling the list down, or tapping the period already chosen on page 1, asks
 * again without changing the query.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { PageFoot } from '@/components/page/PageFoot';
import { StatePanel } from '@/components/page/StatePanel';
import { useAppReturn } from '@/components/page/use-app-return';
import { useLoad } from '@/components/page/use-load';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { CommonPagination } from '@/components/widgets/CommonPagination';
import { RowCard } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { LOG_PERIODS } from '@/config/log-periods';
import { useAppTranslation } from '@/locales';
import { ReloadControl } from '@/platform/reload-control';
import type { LogPage, RobotLog } from './robot-logs';

/**
 * Goes out with each request and also divides the total into pages, so both must use the same
 * number.
 */
const PAGE_SIZE = 20;

/** One log of the robot, a page at a time. */
export function LogPanel({ log }: { log: RobotLog }) {
  const { t } = useAppTranslation();
  const list = useRef<ScrollView>(null);
  // Period and page sit in one state so that a new period brings page 1 in the same update. Page 3
  // of a long period may not exist in a short one.
  const [{ period, page }, setQuery] = useState({ period: 1, page: 1 });
  // Only period and page are listed as what starts a new load, not `log`. The parent must
  // therefore mount a new panel for another log, as MessageAlertScreen does with its `key`.
  const load = useLoad(
    (signal) => log.getPage({ page, pageSize: PAGE_SIZE, period }, signal),
    [period, page],
    { isEmpty: ({ entries }) => entries.length === 0 },
  );
  useAppReturn(load.renew);

  // What is there stays until the other page has come.
  const [last, setLast] = useState<LogPage>();
  // Setting state while rendering makes React render again at once, before the rows are shown. The
  // comparison ends this after one extra pass, since `last` is then the same object as
  // `load.data`.
  if (load.data && load.data !== last) setLast(load.data);
  // Former rows stand in only during a load. After a failure `last` is not used, so rows of
  // another page never pass for the one that was asked for, and the state panel can take their
  // place.
  const entries = (load.state === 'loading' ? last : load.data)?.entries ?? [];

  // Setting the same period and page again would start no load, as neither value changes, hence
  // the explicit reload. On page 3 a tap on the chosen period goes to page 1 instead.
  const choose = (chosen: number) =>
    chosen === period && page === 1 ? load.reload() : setQuery({ period: chosen, page: 1 });

  return (
    <>
      <View style={[designTokens.COLUMN_VIEW_STYLE, styles.filter]}>
        <ThemedText style={designTokens.HELPER_TEXT_STYLE}>
          {t('t_message_alert_time_range')}
        </ThemedText>
        <View accessibilityRole="radiogroup" style={styles.periods}>
          {LOG_PERIODS.map(({ value, label }) => (
            <Pressable
              key={value}
              accessibilityRole="radio"
              // Android and browsers tell the one, iPhones the other.
              aria-checked={value === period}
              aria-selected={value === period}
              onPress={() => choose(value)}
              style={fading(styles.period, value === period && styles.chosen)}
            >
              <ThemedText
                isFramed
                style={[styles.periodText, value === period && styles.chosenText]}
              >
                {t(label)}
              </ThemedText>
            </Pressable>
          ))}
        </View>
      </View>
      <ScrollView
        ref={list}
        refreshControl={<ReloadControl refreshing={load.reloading} onReload={load.reload} />}
        style={styles.list}
        contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}
      >
        {entries.length === 0 && (
          <StatePanel compact of={load} emptyTitle={t('t_tip')} emptyDescription={t('t_no_data')} />
        )}
        <RowCard>
          {entries.map(({ text, time }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: entries have no id
            <View key={index} style={styles.entry}>
              <ThemedText style={designTokens.SECTION_TITLE_TEXT_STYLE}>
                {text || t('t_no_data')}
              </ThemedText>
              <ThemedText style={designTokens.HELPER_TEXT_STYLE}>
                {/* A date stays on one line. */}
                {t('t_message_alert_occur_time')} {time.replaceAll('-', '\u2011') || '--'}
              </ThemedText>
            </View>
          ))}
        </RowCard>
      </ScrollView>
      <PageFoot>
        <CommonPagination
          currentPage={page}
          totalPages={Math.ceil((last?.total ?? 0) / PAGE_SIZE)}
          isLoading={load.state === 'loading' || load.reloading}
          onChangePage={(next) => {
            // The total comes from `last`, so the page count holds while the next page loads: 41
            // entries give 41 / 20 = 2.05, rounded up to 3 pages. Before the first answer it is 0.
            setQuery({ period, page: next });
            // The same ScrollView serves each page and would otherwise keep its offset, opening
            // the next page halfway down.
            list.current?.scrollTo({ y: 0 });
          }}
        />
      </PageFoot>
    </>
  );
}

const styles = StyleSheet.create({
  filter: { paddingHorizontal: 16, paddingTop: 8, gap: 8 },
  periods: { flexDirection: 'row', gap: 8 },
  period: {
    flex: 1,
    minHeight: 44,
    paddingHorizontal: 2,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: colors.white,
  },
  chosen: { backgroundColor: '#E8F0FF' },
  periodText: {
    fontSize: 14,
    lineHeight: 20,
    color: designTokens.TEXT_COLOR_HINT,
    textAlign: 'center',
  },
  chosenText: { fontWeight: '600', color: designTokens.TEXT_COLOR_BRAND },
  list: { flex: 1 },
  entry: { paddingHorizontal: 16, paddingVertical: 12, gap: 4, backgroundColor: colors.white },
});
