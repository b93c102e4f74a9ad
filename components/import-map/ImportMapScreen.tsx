/*
 * Loads the maps for the first robot, filters them by name on the device and shows each as a row.
 * A row's import button puts its map into state, and that state alone opens the dialog. The
 * dialog's robot choice is held here as well, so that it can be reset for each map.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { type CloudMapRecord, getImportlistApi } from '@/api/map';
import type { BackupMapRobot } from '@/api/robot';
import { listOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { LongList } from '@/components/page/LongList';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { SearchBar } from '@/components/widgets/SearchBar';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { ImportMapDialog } from './ImportMapDialog';
import { ImportMapRow } from './ImportMapRow';

/** The maps that a robot can import. */
export function ImportMapScreen() {
  const { t } = useAppTranslation();
  const robotId = useFirstRobotId();
  const maps = useLoad(
    robotId ? () => listOf(getImportlistApi({ id: robotId })) : null,
    [robotId],
    { onReturn: true },
  );
  const [keyword, setKeyword] = useState('');
  // Stays undefined until data has arrived, which is different from an empty array. The list's
  // empty panel relies on this: undefined shows the state of the load, while an array without
  // matches shows 'empty' although the load itself went well.
  const found = maps.data?.filter(({ name }) => wordsOf(name).includes(keyword));

  // Serves as both the dialog's content and its visibility: a record opens it and undefined closes
  // it.
  const [map, setMap] = useState<CloudMapRecord>();
  const [robot, setRobot] = useState<BackupMapRobot>();

  return (
    <CommonPage backgroundColor={colors.ground}>
      <NavBar title={t('t_import_map')} />
      <View style={designTokens.COLUMN_VIEW_STYLE}>
        <SearchBar
          isOnGround
          placeholder={t('t_map_name')}
          onChange={(words) => {
            // The new keyword filters the data already at hand, and the reload fetches the list
            // anew. The request carries no keyword, so the filter applies to whatever it brings.
            setKeyword(words);
            maps.reload();
          }}
        />
      </View>
      <LongList
        data={found}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        renderItem={({ item }) => (
          <ImportMapRow
            map={item}
            onImport={() => {
              setMap(item);
              // Robots are offered per map. Without this reset, a robot chosen for one map would
              // still stand in the dialog when the next map is opened, though it may hold no copy
              // of that one.
              setRobot(undefined);
            }}
          />
        )}
        ListEmptyComponent={<StatePanel of={found ? { ...maps, state: 'empty' } : maps} />}
      />
      <ImportMapDialog
        map={map}
        visible={map !== undefined}
        onClose={() => setMap(undefined)}
        robot={robot}
        onChooseRobot={setRobot}
      />
    </CommonPage>
  );
}
