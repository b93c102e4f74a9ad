/*
 * Lists a robot's cleaning runs, either page by page or whole for a chosen range of dates. The
 * same rows serve two modes: a press opens the run, or ticks it while several are being selected.
 * Ticks are kept as a set of ids apart from the rows, so they outlast a reload of the list. Saving
 * turns the ticked ids into one spreadsheet.
 */
import { useCallback, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type CleanRecordItem, getCleanLogslistApi, getCleanReportExcelApi } from '@/api/clean';
import { dataOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { EndlessList } from '@/components/page/EndlessList';
import { IconButton } from '@/components/page/IconButton';
import { NavBar } from '@/components/page/NavBar';
import { PAGE_SIZE, usePages } from '@/components/page/use-pages';
import { MultiDateCalendarPickerSheet } from '@/components/pickers/MultiDateCalendarPickerSheet';
import { reportImages } from '@/components/reports/report-images';
import { SevenDayBar } from '@/components/reports/SevenDayBar';
import { downloadOf, useExport } from '@/components/reports/use-export';
import { useHandOver } from '@/components/shell/use-hand-over';
import { useRouteRobotId } from '@/components/shell/use-route-robot-id';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { SelectSeveralButton } from '@/components/widgets/SelectSeveralButton';
import { preventAutoLineBreak } from '@/lib/prevent-auto-line-break';
import { writeRecordParam } from '@/lib/route-record';
import { useAppTranslation } from '@/locales';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { RecordRow } from './RecordRow';

/**
 * One shared array, so the calendar gets the same value on each render and not a new empty list.
 */
const NO_DATES: string[] = [];
const idOf = ({ id }: CleanRecordItem) => id;
const keyOf = (record: CleanRecordItem) => String(idOf(record));

/** What a robot has cleaned, run by run; chosen runs become a spreadsheet. */
export function CleanRecordScreen() {
  const { t } = useAppTranslation();
  const id = useRouteRobotId();
  const [handOver] = useHandOver();
  const [exportFile, exporting] = useExport();
  const [choosesDates, setChoosesDates] = useState(false);
  // Null means the paged list. A single picked day is stored as both ends, and a confirmation
  // without dates leaves the range as it was.
  const [range, setRange] = useState<readonly [from: string, to: string] | null>(null);
  // Leaving this mode keeps the ticks, so they are there again when it is next entered.
  const [ticking, setTicking] = useState(false);
  /** What the button for all of them did last; rows that came later are not ticked. */
  const [allTicked, setAllTicked] = useState(false);
  const [ticked, setTicked] = useState<ReadonlySet<CleanRecordItem['id']>>(new Set());

  const [from, to] = range ?? ['', ''];
  const getPage = (page: number) => {
    // A range is asked for whole, without page or size, in step with isWhole below.
    const place = range ? {} : { page, pageSize: PAGE_SIZE };
    return dataOf(getCleanLogslistApi({ ...place, id, start_date: from, end_date: to }));
  };
  // The ends of the range are dependencies, so a new range loads the list afresh.
  const records = usePages(id ? getPage : null, [id, from, to], {
    keyOf,
    isWhole: range !== null,
    isHeld: () => ticking && ticked.size > 0,
  });

  // The ticks belong to the rows of the former range. If they were kept, save would add runs to
  // the spreadsheet that the new list may not show.
  const show = (dates: typeof range) => {
    setRange(dates);
    setTicked(new Set());
    setAllTicked(false);
  };
  // Goes by the button's last action, not by what is ticked. With 20 rows loaded, the first press
  // ticks 20; if 20 more arrive, the second press clears the ticks and the third ticks 40.
  const tickAll = () => {
    setAllTicked(!allTicked);
    setTicked(new Set(allTicked ? [] : records.rows.map(idOf)));
  };
  const save = () => {
    // Whoever has reloaded the list may have ticked some that now lie further down.
    const all = new Set([...records.rows.map(idOf), ...ticked]);
    // Puts the ids in the order of the list, with ticked ones that aren't loaded at the end. Rows
    // 5, 4, 3 with 3, 9 and 5 ticked give 5, 3, 9. The set also drops an id that occurs twice.
    const chosen = [...all].filter((id) => ticked.has(id));
    if (chosen.length === 0) return void showAppWarningToastV2(t('t_please_select'));
    // Wrapped in a function, so that the request isn't sent here but is left to the export.
    const make = downloadOf(() => getCleanReportExcelApi(chosen));
    exportFile({ prefix: 'Task_Reports_', type: 'xlsx', make });
  };
  // Stays the same function until the mode or the ticks change. It needs the ticks as a
  // dependency, or the rows would go on showing the old ones.
  const renderRow = useCallback(
    (record: CleanRecordItem) => {
      const { id } = record;
      const tick = () =>
        setTicked((held) => {
          // React compares by identity, so the tick goes into a copy; changing the held set itself
          // would not render.
          const next = new Set(held);
          // delete tells whether the id was there: if so it is now unticked, if not it gets added.
          if (!next.delete(id)) next.add(id);
          return next;
        });
      // The whole record travels in the parameter, and the detail screen reads its run from there.
      const open = () =>
        handOver({
          pathname: '/clean-record/clean-data',
          params: { item: writeRecordParam(record) },
        });
      // Undefined, unlike false, tells the row that nothing is being selected at all.
      return (
        <RecordRow
          record={record}
          isTicked={ticking ? ticked.has(id) : undefined}
          onPress={ticking ? tick : open}
        />
      );
    },
    [ticking, ticked, handOver],
  );

  // While selecting, the page leaves out its bottom edge and the download bar reaches down to the
  // end of the screen. The bar adds this inset to its height and its padding, which keeps its text
  // above the system's area.
  const { bottom } = useSafeAreaInsets();

  return (
    <CommonPage
      edges={ticking ? ['top'] : undefined}
      backgroundColor={colors.ground}
      dismissKeyboardOnPress={false}
    >
      <NavBar
        title={t('t_clean_record')}
        backIcon={ticking ? 'close' : undefined}
        onBack={ticking ? () => setTicking(false) : undefined}
        headerRight={
          <View style={styles.tools}>
            <IconButton
              icon="calendar-outline"
              label={t('t_message_alert_time_range')}
              size={25}
              onPress={() => setChoosesDates(true)}
            />
            <SelectSeveralButton
              isSelecting={ticking}
              isLit={allTicked}
              onPress={ticking ? tickAll : () => setTicking(true)}
            />
          </View>
        }
      />
      <View style={styles.page}>
        {!ticking && (
          <SevenDayBar href={{ pathname: '/clean-record/clean-seven-data', params: { id } }} />
        )}
        {range && (
          <View style={designTokens.COLUMN_VIEW_STYLE}>
            <View style={styles.bar}>
              <ThemedText style={styles.range}>
                {range.map(preventAutoLineBreak).join(' - ')}
              </ThemedText>
              <IconButton
                icon="close"
                label={t('t_clear')}
                size={20}
                color={designTokens.TEXT_COLOR_SECONDARY}
                hitSlop={4}
                onPress={() => show(null)}
              />
            </View>
          </View>
        )}
        <View style={styles.list}>
          <EndlessList of={records} renderRow={renderRow} />
        </View>
      </View>
      {ticking && (
        <Pressable
          accessibilityRole="button"
          disabled={exporting}
          onPress={save}
          style={fading(
            styles.download,
            { minHeight: 96 + bottom, paddingBottom: 12 + bottom },
            exporting && styles.busy,
          )}
        >
          <Image source={{ uri: reportImages.img_report_down }} style={styles.downloadIcon} />
          <ThemedText style={styles.downloadText}>
            {`${t('t_download')}${exporting ? '...' : ''}`}
          </ThemedText>
        </Pressable>
      )}
      <MultiDateCalendarPickerSheet
        visible={choosesDates}
        title="t_task_manage_select_execute_date"
        selectionMode="range"
        value={NO_DATES}
        onConfirm={([first, last = first]) => first && last && show([first, last])}
        onClose={() => setChoosesDates(false)}
      />
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  tools: { flexDirection: 'row' },
  page: { flex: 1, gap: 12, paddingTop: 8 },
  bar: {
    ...designTokens.CARD_VIEW_STYLE,
    minHeight: 48,
    marginHorizontal: 16,
    paddingRight: 8,
    paddingVertical: 0,
    gap: 4,
    flexDirection: 'row',
    alignItems: 'center',
  },
  range: { flex: 1, fontSize: 14, lineHeight: 20 },
  list: { flex: 1 },
  download: {
    paddingTop: 12,
    gap: 8,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.white,
    boxShadow: '0 -2px 6px rgba(17, 24, 39, 0.06)',
  },
  busy: { opacity: 0.5 },
  downloadIcon: { width: 22, height: 22 },
  downloadText: { fontSize: 14, lineHeight: 20 },
});
