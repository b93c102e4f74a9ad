/*
 * Lists the maps of one robot and leads from there to a map, to a new or running recording, to an
 * import or to a deletion. `useLoad` supplies the rows, and the selection is tied to the same
 * data, so that ticks belong to one load. A press opens a map, or ticks it while a selection is
 * on. Each way out first makes sure that the robot is still the user's, because the list stays on
 * screen after that has changed.
 */
import { router } from 'expo-router';
import { StyleSheet } from 'react-native';
import { type CloudMapRecord, getAvailableMapsApi, mapsRemoveApi } from '@/api/map';
import { FormButton } from '@/components/form/FormButton';
import { resettleRecording } from '@/components/map-info/map-info';
import { mapImageUri } from '@/components/map-scene/map-image';
import { isAccepted, listOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { LongList } from '@/components/page/LongList';
import { PageFoot } from '@/components/page/PageFoot';
import { SelectionBar } from '@/components/page/SelectionBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { useLoadSelection } from '@/components/page/use-selection';
import { isRecordingMap, useMapRecorded } from '@/components/recording/map-reports';
import { addressee, isStillOwn } from '@/components/robot/command';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { myServerUrlObj } from '@/config/servers';
import { useAppTranslation } from '@/locales';
import { ReloadControl } from '@/platform/reload-control';
import { useRobotStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';
import { CloudMapRow } from './CloudMapRow';
import { CreateDrawing, ImportDrawing } from './menu-drawings';
import { SuspendButton } from './SuspendButton';

interface ListedMap {
  map: CloudMapRecord;
  /** Another address at each load, so that the picture is loaded anew. */
  imageUri: string;
}

/** The maps of a robot, the one in use first. */
async function loadMaps(robotId: string): Promise<ListedMap[]> {
  const maps = await listOf(getAvailableMapsApi({ robotId }));
  // Only the first map marked as in use moves up, and the others keep their order: with b in use,
  // a, b, c becomes b, a, c. Without one, the order is left as it came.
  const used = maps.find(({ is_use }) => is_use);
  const ordered = used ? [used, ...maps.filter((map) => map !== used)] : maps;
  return ordered.map((map) => ({
    map,
    imageUri: mapImageUri({ address: map.avatar }, myServerUrlObj.baseHttpUrl),
  }));
}

export function CloudMapList() {
  const { t } = useAppTranslation();
  const robotId = useFirstRobotId();
  const [handOver] = useHandOver();
  // Asks at the moment of the press, not when the list was drawn. For a robot that is no longer
  // the user's, nothing is opened.
  const go: typeof handOver = async (to) => {
    if (isStillOwn(addressee('cloud', robotId))) await handOver(to);
  };
  const maps = useLoad(robotId ? () => loadMaps(robotId) : null, [robotId], {
    onReturn: true,
    // `selection` is declared further down, so this may only be called after the render has got
    // past it. It reads the ticks at the time of the call, and holds back a load that would take
    // them from the user.
    isHeld: () => selection.hasTicks,
  });

  useMapRecorded('cloud', robotId, maps.renew);
  const rows = maps.data ?? [];

  const selection = useLoadSelection(
    maps.data,
    rows.map(({ map }) => map.id),
  );

  const open = (map: CloudMapRecord) =>
    go(async () => {
      // Returning nothing leaves `handOver` without a place to go, so the message is all that
      // happens.
      if (!map.id) return void showAppErrorToastV2(t('t_message_alert_load_failed'));
      return () => {
        // Store and route change together in the returned function, so the record is not set
        // before the way is clear.
        useRobotStore.getState().SET_BASE_INFO(map);
        router.push('/map-page');
      };
    });

  const create = () =>
    go(async () => {
      if (!isRecordingMap('cloud', robotId)) return '/map-manage/new-build-map';
      // Waited for, so that the settings read from storage are in place before the recording
      // screen opens.
      await resettleRecording('cloud');
      return () => {
        // An extension is one of the map in use.
        useRobotStore.getState().SET_BASE_INFO(rows.find(({ map }) => map.is_use)?.map ?? null);
        router.push('/map-page/record-map');
      };
    });

  async function remove() {
    // Taken before the question and checked after it, as the user may lose the robot while the
    // alert is open.
    const to = addressee('cloud', robotId);
    // Goes through the rows and not the ticks, so the ids are sent in the order of the list, as
    // "11,13", whichever was ticked first.
    const chosen = rows.map(({ map }) => map).filter(({ id }) => selection.ids.includes(id));
    const isSure = await confirmAppAlert({
      title: 't_sure_to_delete_the_map_selected',
      message: chosen.some(({ hasTask }) => hasTask)
        ? 't_the_map_has_related_cleaning_task_after_delete_the_related_will_be_deleted_together'
        : '',
      danger: true,
    });
    if (!isSure || !isStillOwn(to)) return;
    const request = mapsRemoveApi({
      id: robotId,
      mapid: chosen.map(({ id }) => id).join(),
    });
    // Without an answer they may be gone.
    request.catch(maps.reload);
    // A refusal stops here with the ticks kept, so the user can try again without choosing anew.
    if (!(await isAccepted(request))) return;
    selection.end();
    maps.reload();
  }

  return (
    <CommonPage backgroundColor={colors.ground} dismissKeyboardOnPress={false}>
      <SelectionBar title={t('t_map_manage')} selection={selection} />
      <LongList
        data={rows}
        keyExtractor={({ map }) => map.id}
        renderItem={({ item: { map, imageUri } }) => {
          const isTicked = selection.ids.includes(map.id);
          return (
            <CloudMapRow
              map={map}
              imageUri={imageUri}
              isTicked={selection.isOn ? isTicked : undefined}
              onPress={() => (selection.isOn ? selection.toggle(map.id) : open(map))}
              onLongPress={() => {
                // Ticks can outlast a selection that was left, so a row may be ticked although
                // none is on. Hence two separate checks: the first turns the selection on, the
                // second adds a tick but never removes one.
                if (!selection.isOn) selection.press();
                if (!isTicked) selection.toggle(map.id);
              }}
            />
          );
        }}
        refreshControl={<ReloadControl refreshing={maps.reloading} onReload={maps.reload} />}
        ListEmptyComponent={<StatePanel of={maps} />}
        contentContainerStyle={styles.list}
      />
      {selection.isOn && (
        <PageFoot>
          <FormButton danger iconName="trash-outline" title={t('t_delete')} onPress={remove} />
        </PageFoot>
      )}
      <SuspendButton
        hidden={selection.isOn}
        topMenu={{
          drawing: ImportDrawing,
          text: t('t_import_map'),
          onPress: () => go('/map-manage/import-map'),
        }}
        leftMenu={{
          drawing: CreateDrawing,
          text: t('t_create_map'),
          onPress: create,
        }}
      />
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  // The last row can be scrolled clear of the floating button.
  list: { paddingBottom: 100 },
});
