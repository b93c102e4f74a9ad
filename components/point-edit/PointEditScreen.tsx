/*
 * Shows the page on which a map's points are placed and changed, and leaves to the given mode what
 * depends on how the map is reached. The point store's selection steers it: it decides the scene's
 * mode, whether tools or elevator chips show, and whether the rail with the check mark appears.
 * Presses read the stores afresh instead of using rendered values, then change the scene inside
 * `scene.run`. Saving, cancelling and removing are handed to the mode's actions, which get the
 * scene and the lock.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { ActionRail, RailCard } from '@/components/map-edit/ActionRail';
import { ChipRow } from '@/components/map-edit/ChipRow';
import { MapEditPage } from '@/components/map-edit/MapEditPage';
import { editBand, ToolRow } from '@/components/map-edit/ToolRow';
import { useEditLock } from '@/components/map-edit/use-edit-lock';
import { useEditMode } from '@/components/map-edit/use-edit-mode';
import { SHOWN_POINTS } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { useLoad } from '@/components/page/use-load';
import { PointType } from '@/config/point-types';
import { useAppTranslation } from '@/locales';
import { isFixedPoint } from '@/src/skiav1/editing/point-handles';
import type { EditStatus } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { useEditStatusStore, usePointStore } from '@/src/skiav1/scene/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import type { PointEditMode } from './mode';
import { locateDrawing, pointDrawings } from './point-drawings';
import {
  elevatorsOf,
  findSelected,
  knowsElevators,
  type PlacedType,
  pointTools,
  pointTypeTitle,
  toggleElevator,
  whyNoOther,
} from './point-rules';

/**
 * One object for all renders, so the scene never sees a new load request just because the page was
 * drawn again.
 */
const LOAD = { image: 'fresh', zones: true, points: SHOWN_POINTS } as const;
const hasEdits = ({ pointEdited }: EditStatus) => pointEdited;

/** Places, moves and removes the points of a map that robots drive to. */
export function PointEditScreen({ mode }: { mode: PointEditMode }) {
  const { t } = useAppTranslation();
  const mapId = mode.map.useId();
  const robotId = mode.map.useRobotId();
  // Members of the mode that start with `use` are hooks: they must run on every render in the same
  // order, so a mounted screen can't change to a mode with other hooks.
  const findsPile = mode.usePileDetection();
  const scene = useMapScene({
    source: mode.map.source,
    mapId,
    robotId: robotId || undefined,
    load: LOAD,
    setUp(manager) {
      manager.setMode('selectPoint');
      manager.setFilterMode('linear');
      manager.setGridVisible(true);
      manager.setAnchorVisible(false);
      // Both settings follow the same flag: a tap on a blank spot drops the selection exactly
      // where a tap on another point may take it over.
      manager.setClearPointSelectionOnBlankTapInEdit(mode.tapsSwitch);
      manager.setAllowSwitchPointSelectionInEdit(mode.tapsSwitch);
    },
  });
  const mapName = mode.map.useName(scene.record);
  const hasTriangle = mode.map.useTriangle(scene.record);
  const lock = useEditLock(scene, 'points');
  const actions = mode.useActions({ mapId, robotId, scene, lock });
  // Without a map id there is nothing to ask for, so no loader is given; a new id loads the list
  // again.
  const elevators = useLoad(mapId ? () => mode.getElevators(mapId) : undefined, [mapId]);

  // Nothing here changes while a point is dragged: only the map is drawn anew.
  const selectedId = usePointStore(({ selectedPointId }) => selectedPointId);
  const selectedType = usePointStore((state) => findSelected(state)?.pointType);
  // Handed out as stored, without a fallback: a new empty array from each call would look like a
  // change. The chips fill in the empty list while rendering.
  const elevatorIds = usePointStore((state) => findSelected(state)?.elevatorIds);
  // False without a selection, and for an elevator point whose list has not been read. Both the
  // chips and the check mark wait for it, so that a press can't replace a list nobody has seen.
  const isKnown = usePointStore((state) => {
    const point = findSelected(state);
    return !!point && (!elevatorsOf(point.pointType) || knowsElevators(point));
  });

  useEditMode(scene, lock, selectedId ? 'editPoint' : 'selectPoint');
  useEffect(
    () => usePointStore.getState().setSupportedFeatures({ chargePileDetectSupport: findsPile }),
    [findsPile],
  );

  // The order of the checks matters. A mode with its own `findPile` takes over a charging point
  // first; then unsaved edits of a selected point block the press; then an existing charging point
  // is selected rather than refused. Only after that can the rules refuse the type.
  function place(pointType: PlacedType) {
    const isFound = pointType === PointType.CHARGING && findsPile;
    if (isFound && actions.findPile) return actions.findPile();
    // Read here, because `whenReady` may call this later than the press, when the rendered values
    // are out of date.
    const { points, selectedPointId } = usePointStore.getState();
    if (selectedPointId && hasEdits(useEditStatusStore.getState())) return;
    const existing = points.find((point) => point.pointType === pointType);
    // Nobody can move it by hand: once it is completed, the robot finds its place anew.
    if (isFound && existing) {
      return scene.run(() => sceneManager.selectBusinessPoint(existing.pointId));
    }
    // With a saved water point on the map, a second one ends here with its message. Types without
    // such a message, such as the elevator points, pass any number of times.
    const refusal = whyNoOther(pointType, points);
    if (refusal) return showAppWarningToastV2(t(refusal));
    scene.run(() => {
      const id = sceneManager.createBusinessPointInCenter({ pointType, deletable: true });
      sceneManager.selectBusinessPoint(id);
    });
  }

  // With 'several', pressing a on [a, b] leaves [b]; with 'one', pressing c on [a] gives [c]. The
  // empty default stands for a new point's missing list, as the chips are disabled while a stored
  // one is unread.
  function toggle(elevatorId: string) {
    const point = findSelected(usePointStore.getState());
    if (!point) return;
    const { pointId, pointType, elevatorIds = [] } = point;
    mode.keepElevators(pointId, toggleElevator(pointType, elevatorIds, elevatorId));
  }

  // Puts the selected point where the robot stands. Without a pose the point keeps its place and
  // the user is told.
  function locate() {
    const point = findSelected(usePointStore.getState());
    if (!point) return;
    const pose = mode.robotPose(mapId);
    if (!pose) return showAppWarningToastV2(t('t_point_edit_robot_pose_unavailable'));
    scene.run(() => sceneManager.updateBusinessPoint(point.pointId, pose));
  }

  // The point is looked up before the question, since its type gives the name in the message. An
  // id that the scene no longer has ends without a question.
  async function remove(pointId: string) {
    const point = sceneManager.businessPoints.find((other) => other.pointId === pointId);
    if (!point) return;
    const name = t(pointTypeTitle(point.pointType));
    const message = t('t_point_edit_delete_point_confirm', { name });
    if (await confirmAppAlert({ title: 't_delete', message, danger: true })) actions.remove(point);
  }

  const elevatorChoice = elevatorsOf(selectedType);
  const features = { chargePileDetectSupport: findsPile };
  // Without a selection there is no type to ask about. A fixed point disables the locate button,
  // which would otherwise move it.
  const isFixed = selectedType !== undefined && isFixedPoint(selectedType, features);
  return (
    <MapEditPage
      title={t('t_point_mark')}
      lock={lock}
      onSave={actions.save}
      hasEdits={hasEdits}
      scene={scene}
      mapName={mapName}
      onRequestDeleteBusinessPoint={remove}
      tools={
        selectedId && elevatorChoice ? (
          <ChipRow
            style={editBand.band}
            chips={elevators}
            several={elevatorChoice === 'several'}
            selectedIds={elevatorIds ?? []}
            disabled={lock.isLocked || !isKnown}
            onPress={toggle}
          />
        ) : (
          <ToolRow
            tools={pointTools(hasTriangle)}
            drawings={pointDrawings}
            selected={selectedType}
            disabled={lock.isLocked}
            onSelect={(type) => lock.whenReady(() => place(type))}
          />
        )
      }
    >
      {selectedId && actions.complete && (
        <ActionRail
          onComplete={actions.complete}
          canComplete={isKnown}
          onCancel={actions.cancel}
          bottom={LOCATE_TOP}
        />
      )}
      <View style={styles.locate}>
        <RailCard
          actions={[
            {
              drawing: locateDrawing,
              label: 't_get_location',
              disabled: !scene.isReady || !selectedId || isFixed,
              onPress: locate,
            },
          ]}
        />
      </View>
    </MapEditPage>
  );
}

/** Above the button for the grid. */
const LOCATE_BOTTOM = 52;
/**
 * The rail begins here: 136 less the 52 below the locate card leaves 84 for that card, so the
 * numbers have to change together.
 */
const LOCATE_TOP = 136;

const styles = StyleSheet.create({
  locate: { position: 'absolute', right: 12, bottom: LOCATE_BOTTOM },
});
