/*
 * Previews one cloud map from the route parameter: the scene draws its image in the upper half,
 * and the lower half lists plans. Data flows in steps, from the map id to the robots, from the
 * picked robot to its plans, and from the pressed plan to a drawing in the scene. The import
 * itself is left to the dialog, which shares the map and the chosen robot with this page.
 */
import { useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type CloudMapRecord, getPlanListApi } from '@/api/map';
import { type BackupMapRobot, getBakMapRobotApi } from '@/api/robot';
import { FormButton } from '@/components/form/FormButton';
import { CORNER_FOOT, MapPanel } from '@/components/map-scene/MapPanel';
import { cloudMaps } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { listOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { LongList } from '@/components/page/LongList';
import { NavBar } from '@/components/page/NavBar';
import { PageFoot } from '@/components/page/PageFoot';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { readRecordParam } from '@/lib/route-record';
import { useAppTranslation } from '@/locales';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { drawPlan } from './draw-plan';
import { ImportMapDialog } from './ImportMapDialog';
import { PlanRow } from './PlanRow';
import { SelectContents } from './SelectContents';

/** Shows a map, and the plans of the robots that have it, before it is imported. */
export function ImportMapDetail() {
  const { t } = useAppTranslation();
  const { item } = useLocalSearchParams();
  // The parameter is read in the state initializer, so it is parsed once per mount and the map
  // stays the same object afterwards. A later change of the parameter has no effect on a mounted
  // page.
  const [map] = useState(() => readRecordParam<CloudMapRecord>(item));
  const mapId = map?.id ?? '';
  // A record without an original gives undefined for both coordinates, and the scene gets them
  // like that.
  const { x, y } = map?.original ?? {};
  const scene = useMapScene({
    source: cloudMaps,
    mapId,
    load: { image: { address: map?.avatar, origin: [x, y] } },
  });

  const robots = useLoad(mapId ? () => listOf(getBakMapRobotApi({ parentMapId: mapId })) : null, [
    mapId,
  ]);
  // The robot whose plans are listed. It is kept apart from the robot of the import dialog, so
  // picking one here does not fill in the dialog's choice.
  const [picked, setPicked] = useState<BackupMapRobot>();
  // No plans are asked for until a robot is picked. The dependency is the id, so picking the same
  // robot again as another object does not count as a change. The map id can be left out because
  // it is fixed for the life of the page.
  const plans = useLoad(
    picked ? () => listOf(getPlanListApi({ robotId: picked.robotId, id: mapId })) : null,
    [picked?.robotId],
  );

  const [plan, setPlan] = useState<PlanningDto>();
  const { run } = scene;
  // Runs after a plan is set, and again if run changes identity. The list ignores a press on the
  // plan already shown, so that press causes no redraw.
  useEffect(() => {
    if (plan) run(() => drawPlan(plan));
  }, [plan, run]);

  const [isImporting, setImporting] = useState(false);
  /** Whose copy is to be imported: the field above the map then shows this one. */
  const [robot, setRobot] = useState<BackupMapRobot>();

  return (
    <CommonPage>
      <NavBar title={t('t_import_map')} />
      <View style={styles.half}>
        <MapPanel scene={scene} isCardBelow coveredHead={CORNER_FOOT}>
          <SelectContents robots={robots} chosen={robot ?? picked} onChoose={setPicked} />
        </MapPanel>
      </View>
      <View style={styles.half}>
        <LongList
          gap={8}
          data={plans.data}
          extraData={plan}
          keyExtractor={({ planId }) => planId}
          renderItem={({ item }) => (
            <PlanRow
              plan={item}
              isSelected={item.planId === plan?.planId}
              onPress={() => item.planId !== plan?.planId && setPlan(item)}
            />
          )}
          ListEmptyComponent={<StatePanel of={plans} compact />}
          contentContainerStyle={styles.list}
        />
        <PageFoot>
          <FormButton
            title={t(map?.is_add ? 't_added' : 't_import_')}
            quiet={!!map?.is_add}
            disabled={!!map?.is_add}
            onPress={async () => setImporting(true)}
          />
        </PageFoot>
      </View>
      <ImportMapDialog
        map={map}
        visible={isImporting}
        onClose={() => setImporting(false)}
        robot={robot}
        onChooseRobot={setRobot}
      />
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  half: { flex: 1, minHeight: 0 },
  list: { paddingTop: 16, paddingBottom: 16 },
});
