/*
 * Shows the whole log of one robot page by page, with a dialog that limits it to a period. Robot
 * id and name come from the route, the kind of log from the caller. Choosing a period changes the
 * key of the pages, so the list begins again at page 1.
 */
import { useLocalSearchParams } from 'expo-router';
import { useRef, useState } from 'react';
import type { MessageLogRecord } from '@/api/message';
import { CommonPage } from '@/components/page/CommonPage';
import { EndlessList } from '@/components/page/EndlessList';
import { IconButton } from '@/components/page/IconButton';
import { NavBar } from '@/components/page/NavBar';
import { PAGE_SIZE, usePages } from '@/components/page/use-pages';
import { colors } from '@/components/theme/colors';
import { OptionsDialog, type OptionsDialogHandle } from '@/components/widgets/OptionsDialog';
import { LOG_PERIODS } from '@/config/log-periods';
import { readTextParam } from '@/lib/route-record';
import { normalizeRouteParam } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { AlarmMarker, LogEntry } from './LogEntry';
import { alarms, getEntries, type LogKind } from './log-kinds';

/** In points from the end of the list: there the next page is due. */
const NEAR_END = 20;

/**
 * Stands outside the component, as does the one for operations, so the list gets the same function
 * at each render.
 */
const renderAlarm = (entry: MessageLogRecord) => (
  <LogEntry entry={entry} marker={<AlarmMarker />} underlined />
);
const renderOperation = (entry: MessageLogRecord) => (
  <LogEntry entry={entry} timeFirst underlined />
);

/** A robot's whole log, or what it holds of a period. */
export function LogScreen({ kind }: { kind: LogKind }) {
  const { t } = useAppTranslation();
  const params = useLocalSearchParams();
  const id = normalizeRouteParam(params.id);
  // Sent to the server as `type`. The kind of log isn't sent that way; it selects the request.
  const [period, setPeriod] = useState(0);
  const periods = useRef<OptionsDialogHandle>(null);
  const entries = usePages(
    async (page) => {
      const rows = await getEntries(kind, { id, page, pageSize: PAGE_SIZE, type: period });
      // An answer may hold more rows than were asked for. The surplus is cut off: with a page size
      // of 20, 23 rows become 20.
      return rows.length > PAGE_SIZE ? rows.slice(0, PAGE_SIZE) : rows;
    },
    [id, period],
  );
  // Decides the look of the rows and also when the next page is due: alarms must first fill more
  // than the visible height, while operations ask for more even if they don't.
  const hasAlarms = kind === alarms;
  // Stays undefined if no period has this value; the title then has no second line.
  const chosen = LOG_PERIODS.find(({ value }) => value === period);

  return (
    <CommonPage backgroundColor={colors.ground} dismissKeyboardOnPress={false}>
      <NavBar
        title={readTextParam(params.robotName)}
        subTitle={chosen && t(chosen.label)}
        headerRight={
          <IconButton
            icon="calendar-outline"
            label={t('t_message_alert_time_range')}
            hitSlop={4}
            onPress={() => periods.current?.open()}
          />
        }
      />
      <EndlessList
        of={entries}
        inCard
        emptyTitle={t('t_no_more')}
        isNearEnd={({ below, content, visible }) =>
          below <= NEAR_END && (!hasAlarms || content > visible)
        }
        renderRow={hasAlarms ? renderAlarm : renderOperation}
      />
      <OptionsDialog
        ref={periods}
        optionsList={LOG_PERIODS}
        showT
        onChoose={({ value }) => setPeriod(value)}
      />
    </CommonPage>
  );
}
