import { router } from 'expo-router';
import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { type CloudMapRecord, getAvailableMapsApi, mapsRemoveApi } from '@/api/map';
import { FormButton } from '@/components/form/FormButton';
import { mapImageUri } from '@/components/map-scene/map-image';
import { dataOf, isAccepted } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { useHandOver } from '@/components/shell/use-hand-over';
import { SelectSeveralButton } from '@/components/widgets/SelectSeveralButton';
import { myServerUrlObj } from '@/config/servers';
import { useAppTranslation } from '@/locales';
import { ReloadControl } from '@/platform/reload-control';
import { useRobotStore, useUserStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { CloudMapRow } from './CloudMapRow';
import { CreateDrawing, ImportDrawing } from './menu-drawings';
import { SuspendButton } from './SuspendButton';

interface ListedMap {
  map: CloudMapRecord;
  /** Another address at each load, so that the picture is loaded anew. */
  imageUri: string;
}

/** The maps of the user's current robot, the one in use first. */
async function loadMaps(robotId: string): Promise<ListedMap[]> {
  const maps = (await dataOf(getAvailableMapsApi({ robotId }))) ?? [];
  const used = maps.find(({ is_use }) => is_use);
  const ordered = used ? [used, ...maps.filter((map) => map !== used)] : maps;
  return ordered.map((map) => ({
    map,
    imageUri: mapImageUri({ address: map.avatar }, myServerUrlObj.baseHttpUrl),
  }));
}

export function CloudMapList() {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  const robotId = useRobotStore(({ robotInfo }) => robotInfo?.id);
  const maps = useLoad(robotId ? () => loadMaps(robotId) : null, [robotId], { onReturn: true });
  const rows = maps.data ?? [];

  /** While the user chooses several maps. */
  const [isSelecting, setSelecting] = useState(false);
  const [isSelectAllLit, setSelectAllLit] = useState(false);
  /** Ids of ticked maps. They end with the load that brought these. */
  const [held, setHeld] = useState<{ of?: ListedMap[]; ids: string[] }>({ ids: [] });
  const ticked = held.of === maps.data ? held.ids : [];
  const setTicked = (ids: string[]) => setHeld({ of: maps.data, ids });

  const tick = (id: string, isTicked: boolean) =>
    setTicked([...ticked.filter((other) => other !== id), ...(isTicked ? [id] : [])]);

  function selectAll() {
    const isTicking = !(rows[0] && ticked.includes(rows[0].map.id));
    setTicked(isTicking ? rows.map(({ map }) => map.id) : []);
    setSelectAllLit(isTicking);
  }

  const open = (map: CloudMapRecord) =>
    handOver(async () => () => {
      useRobotStore.getState().SET_BASE_INFO(map);
      router.push('/map-page');
    });

  async function remove() {
    const chosen = rows.map(({ map }) => map).filter(({ id }) => ticked.includes(id));
    const isSure = await confirmAppAlert({
      title: 't_sure_to_delete_the_map_selected',
      message: chosen.some(({ hasTask }) => hasTask)
        ? 't_the_map_has_related_cleaning_task_after_delete_the_related_will_be_deleted_together'
        : '',
      danger: true,
    });
    if (!isSure) return;
    const request = mapsRemoveApi({
      ...useUserStore.getState().getOpenidAndToken(),
      id: robotId ?? '',
      mapid: chosen.map(({ id }) => id).join(),
    });
    if (!(await isAccepted(request))) return;
    setSelecting(false);
    maps.reload();
  }

  return (
    <CommonPage dismissKeyboardOnPress={false}>
      <NavBar
        title={t('t_map_manage')}
        backIcon={isSelecting ? 'close' : 'chevron-back'}
        onBack={isSelecting ? () => setSelecting(false) : undefined}
        headerRight={
          <SelectSeveralButton
            isSelecting={isSelecting}
            isLit={isSelectAllLit}
            onPress={isSelecting ? selectAll : () => setSelecting(true)}
          />
        }
      />
      <FlatList
        data={rows}
        keyExtractor={({ map }) => map.id}
        renderItem={({ item: { map, imageUri } }) => {
          const isTicked = ticked.includes(map.id);
          return (
            <CloudMapRow
              map={map}
              imageUri={imageUri}
              isTicked={isSelecting ? isTicked : undefined}
              onPress={() => (isSelecting ? tick(map.id, !isTicked) : open(map))}
              onLongPress={() => {
                setSelecting(true);
                tick(map.id, true);
              }}
            />
          );
        }}
        refreshControl={<ReloadControl refreshing={maps.reloading} onReload={maps.reload} />}
        ListEmptyComponent={<StatePanel of={robotId ? maps : { ...maps, state: 'empty' }} />}
        contentContainerStyle={styles.list}
      />
      {isSelecting && (
        <View style={styles.foot}>
          <FormButton danger title={t('t_delete')} onPress={remove} />
        </View>
      )}
      <SuspendButton
        hidden={isSelecting}
        topMenu={{
          drawing: ImportDrawing,
          text: t('t_import_map'),
          onPress: () => handOver('/map-manage/import-map'),
        }}
        leftMenu={{
          drawing: CreateDrawing,
          text: t('t_create_map'),
          onPress: () => handOver('/map-manage/new-build-map'),
        }}
      />
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  // The last row can be scrolled clear of the floating button.
  list: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 100, gap: 10 },
  foot: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 12 },
});
