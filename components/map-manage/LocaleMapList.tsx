/*
 * Lists the maps on the robot and lets the user open, choose, delete or create them. Loaded rows
 * are reordered around the map in use, and the selection is kept by id beside them, so both follow
 * each new load. Presses run as jobs through handOver: a job checks, asks and sends, and returns a
 * function or a path when the app should go on to another page. The robot store is shared with
 * other pages, so opening a map writes to it before the move, and a deletion clears the ids that
 * no longer hold.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { deleteMaps, getMaps } from '@/api-locale/map';
import { getMapAssociationTask } from '@/api-locale/task';
import { FormButton } from '@/components/form/FormButton';
import { MapInfoView } from '@/components/map-info/MapInfoView';
import {
  type MapInfoValue,
  resettleRecording,
  settleRecording,
} from '@/components/map-info/map-info';
import { isAccepted, listOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { LongList } from '@/components/page/LongList';
import { PageFoot } from '@/components/page/PageFoot';
import { SelectionBar } from '@/components/page/SelectionBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { useVisitSelection } from '@/components/page/use-selection';
import { isRecordingMap, useMapRecorded } from '@/components/recording/map-reports';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { logFailure } from '@/lib/log';
import { i18n, useAppTranslation } from '@/locales';
import { ReloadControl } from '@/platform/reload-control';
import { showAppAlert } from '@/stores/feedback/alert';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';
import { useApiConfigStore, useLocaleRobotStore } from '@/stores/locale';
import { loadReturnMap } from '@/stores/locale/return-map';
import { LocaleMapRow } from './LocaleMapRow';
import { toRows, whyKept, withFirst } from './locale-maps';

/**
 * The handlers read the store through this at the moment they run; values captured at render could
 * be outdated by then.
 */
const { getState } = useLocaleRobotStore;

/** The maps of the robot on whose own network the phone is. */
export function LocaleMapList() {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  const robotBatch = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch);
  const robotMapId = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotMapId);
  const returnMapId = useLocaleRobotStore(({ baseInfo }) => baseInfo.returnMapId);
  // The batch is the load's dependency: when the phone meets another robot, the maps are loaded
  // for that one.
  const maps = useLoad(loadMaps, [robotBatch], {
    onReturn: true,
    // selection is declared further down and needs the rows of this load. It is read only when
    // this function is called, which must not happen while useLoad itself is still running.
    isHeld: () => selection.hasTicks,
  });

  useMapRecorded('locale', '', maps.renew);
  const rows = withFirst(maps.data ?? [], robotMapId);
  const [isCreating, setCreating] = useState(false);

  const mapIds = rows.map(({ mapId }) => mapId);
  const selection = useVisitSelection(mapIds);
  // Filtering the rows' ids, not the ticked ones, keeps the order of the list and drops ticks
  // whose map is gone: rows 12, 11, 13 with ticks 13, 12, 9 give 12, 13.
  const chosen = mapIds.filter((mapId) => selection.ids.includes(mapId));

  const open = ({ mapId, mapName, floorNum = '' }: (typeof rows)[number]) =>
    handOver(async () => {
      // Without an id there is nothing to open. The job then returns undefined after the toast, so
      // no move follows.
      if (!mapId) return void showAppErrorToastV2(t('t_message_alert_load_failed'));
      return () => {
        // Written before the push, so the map page finds this map in the store when it opens. The
        // floor is kept there as text: 1 becomes "1".
        getState().setRobotBaseInfo({ mapId, mapName, floorNum: String(floorNum) });
        router.push({ pathname: '/pages-locale/map-page', params: { mapId } });
      };
    });

  // Serves both the swipe on one row and the button for the ticked ones. Each step can end the
  // job: a reason to keep the maps, no question to ask, a cancelled question, a refused deletion.
  const remove = (mapIds: string[]) =>
    handOver(async (ask) => {
      // An empty choice gets a hint instead of a reason; both are text keys and go through the
      // same alert.
      const reason = mapIds.length ? whyKept(mapIds, getState()) : 't_select_del_map';
      if (reason) return void showAppAlert({ title: 't_tip', message: reason });
      const message = await findQuestion(mapIds);
      if (!message || !(await ask({ title: 't_delete', message, danger: true }))) return;
      // Kept in a variable because the one request is used twice: a failure reloads the list, and
      // isAccepted waits for the outcome.
      const request = deleteMaps(mapIds.map((mapId) => ({ mapId })));
      // Without an answer they may be gone.
      request.catch(maps.reload);
      // Leaving here keeps the ticks and the stored ids, so the user can try again with the same
      // choice.
      if (!(await isAccepted(request, 't_map_manage_delete_failed_retry'))) return;
      forget(mapIds);
      selection.end();
      maps.reload();
    });

  // While a recording is under way its page is opened again, after resettleRecording has finished;
  // the form for a new map appears only without one.
  const create = () =>
    handOver(async () => {
      if (!isRecordingMap('locale', '')) return () => setCreating(true);
      await resettleRecording('locale');
      return '/pages-locale/record-map';
    });

  const record = (info: MapInfoValue) =>
    handOver(async () => () => {
      // The recording is settled before the push, since its page takes over from there.
      settleRecording('locale', info);
      setCreating(false);
      router.push('/pages-locale/record-map');
    });

  return (
    <CommonPage backgroundColor={colors.ground} dismissKeyboardOnPress={false}>
      {/* Else a row that is swiped takes the page with it. */}
      <SwipeBack enabled={false} />
      <SelectionBar title={t('t_map_manage')} selection={selection} />
      <LongList
        data={rows}
        keyExtractor={({ mapId }) => mapId}
        renderItem={({ item }) => (
          <LocaleMapRow
            map={item}
            isUsed={item.mapId === robotMapId}
            isReturnMap={item.mapId === returnMapId}
            isTicked={selection.isOn ? chosen.includes(item.mapId) : undefined}
            onPress={() => (selection.isOn ? selection.toggle(item.mapId) : open(item))}
            onDelete={() => remove([item.mapId])}
          />
        )}
        refreshControl={<ReloadControl refreshing={maps.reloading} onReload={maps.reload} />}
        ListEmptyComponent={<StatePanel of={maps} />}
      />
      <PageFoot>
        {selection.isOn ? (
          <FormButton
            danger
            iconName="trash-outline"
            title={`${t('t_delete')} (${chosen.length})`}
            onPress={() => remove(chosen)}
          />
        ) : (
          <FormButton iconName="add" title={t('t_create_map')} onPress={create} />
        )}
      </PageFoot>
      <MapInfoView
        visible={isCreating}
        floorLength={3}
        onClose={() => setCreating(false)}
        onSave={record}
      />
    </CommonPage>
  );
}

async function loadMaps(signal: AbortSignal) {
  // Not waited for: the rows can appear before the return map is known, and its mark follows
  // through the store.
  loadReturnMap();
  return toRows(await listOf(getMaps({ signal })), useApiConfigStore.getState().baseHttpUrl);
}

/** What to ask before these maps are deleted; nothing when the robot refuses to say who uses them. */
async function findQuestion(mapIds: string[]) {
  // A refusal and a failure part ways here. Any code but 200 ends without a question and so stops
  // the deletion, while a thrown error is logged and falls through to the plain question.
  try {
    const { code, data } = await getMapAssociationTask(mapIds);
    if (code !== 200) return;
    if (data?.length) return i18n.t('t_map_manage_delete_with_associated_task_confirm');
  } catch (error) {
    logFailure('[map-manage]', error);
  }
  const count = mapIds.length;
  return count > 1
    ? i18n.t('t_map_manage_delete_selected_count_confirm', { count })
    : i18n.t('t_is_del_current_map');
}

/** The robot has no such maps any more. */
function forget(mapIds: string[]) {
  // Only ids among the deleted ones are cleared, as spreading false adds nothing. With 12 in use
  // and 13 as return map, deleting 13 sets returnMapId to "" and leaves robotMapId at 12.
  const { baseInfo, setRobotBaseInfo } = getState();
  const { robotMapId, returnMapId } = baseInfo;
  setRobotBaseInfo({
    ...(mapIds.includes(robotMapId) && { robotMapId: '', robotMapName: '' }),
    ...(mapIds.includes(returnMapId) && { returnMapId: '' }),
  });
}
