import { useState } from 'react';
import { ActionRail } from '@/components/map-edit/ActionRail';
import { MapEditPage } from '@/components/map-edit/MapEditPage';
import { ToolRow } from '@/components/map-edit/ToolRow';
import { useEditLock } from '@/components/map-edit/use-edit-lock';
import { useEditMode } from '@/components/map-edit/use-edit-mode';
import { SHOWN_POINTS } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { useLoad } from '@/components/page/use-load';
import { useAppTranslation } from '@/locales';
import { GEOMETRY_CODES } from '@/src/skiav1/converters/shapes';
import { isNewItem } from '@/src/skiav1/graphics/ids';
import { DEFAULT_STYLE, SHAPE_STYLE_EDIT } from '@/src/skiav1/graphics/styles';
import type { EditStatus, SceneGraphic } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { findEdited } from '@/src/skiav1/scene/manager-base';
import { useEditStatusStore, useGraphicsStore } from '@/src/skiav1/scene/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import type { ZoneEditMode } from './mode';
import { ZoneChoice } from './ZoneChoice';
import { zoneDrawings } from './zone-drawings';
import {
  type DrawnType,
  gateDeviceOf,
  geometriesOf,
  newZoneLook,
  whyNotFinished,
  type ZoneGeometry,
  zoneTools,
  zoneTypeOf,
} from './zone-rules';

const hasEdits = ({ shapeEdited }: EditStatus) => shapeEdited;

/** Draws, changes and removes the zones of a map in which robots behave in another way. */
export function ShapeEditScreen({ mode }: { mode: ZoneEditMode }) {
  const { t, currentLanguage } = useAppTranslation();
  const mapId = mode.map.useId();
  const robotId = mode.map.useRobotId();
  const robotModel = mode.useRobotModel();
  const scene = useMapScene({
    source: mode.map.source,
    mapId,
    robotId: robotId || undefined,
    load: { image: 'fresh', zones: SHAPE_STYLE_EDIT, points: SHOWN_POINTS },
    setUp(manager) {
      manager.setMode('select');
      manager.setFilterMode('nearest');
      manager.setGridVisible(true);
      manager.setAnchorVisible(true);
      manager.setClearShapeSelectionOnBlankTapInEdit(false);
      manager.setAllowSwitchShapeSelectionInEdit(false);
    },
  });
  const mapName = mode.map.useName(scene.record);
  const lock = useEditLock(scene, 'zones');
  const actions = mode.useActions({ mapId, robotId, scene, lock });
  const gates = useLoad(robotId ? () => mode.getGates(robotId) : undefined, [
    robotId,
    currentLanguage,
  ]);

  // Nothing here changes while a zone is dragged: only the map is drawn anew.
  const zoneId = useGraphicsStore((state) => findEdited(state)?.id);
  const zoneType = useGraphicsStore((state) => zoneTypeOf(findEdited(state)));
  const geometry = useGraphicsStore((state) => findEdited(state)?.type);
  const gateId = useGraphicsStore((state) => gateDeviceOf(findEdited(state)));
  const isUnsaved = useEditStatusStore((status) => !actions.save && !zoneId && hasEdits(status));

  // The type whose geometry the user is about to choose.
  const [chosenType, setChosenType] = useState<DrawnType>();
  if (zoneId && chosenType) setChosenType(undefined);
  const type = zoneId ? zoneType : chosenType;
  const isBusy = lock.isLocked || Boolean(zoneId) || isUnsaved;

  const { run } = scene;
  useEditMode(scene, lock, zoneId ? 'editVertex' : 'select');

  function create(shapeType: DrawnType, geometry: ZoneGeometry) {
    const { opacity, ...look } = newZoneLook(shapeType, robotModel);
    run(() => {
      const id =
        geometry === 'polygon' || geometry === 'line'
          ? sceneManager.startDrawing(geometry)
          : sceneManager.createGraphicInCenter(geometry);
      const style = findEdited(useGraphicsStore.getState())?.style ?? DEFAULT_STYLE;
      const data = { shapeType, category: GEOMETRY_CODES[geometry], mapId, ...look };
      sceneManager.updateGraphic(id, { style: { ...style, opacity }, data });
    });
  }

  function chooseType(next: DrawnType) {
    const [first, ...others] = geometriesOf(next);
    if (first && others.length === 0) create(next, first);
    else setChosenType(next === chosenType ? undefined : next);
  }

  function complete(zone: SceneGraphic) {
    const fault = whyNotFinished(zone);
    if (fault) showAppWarningToastV2(t(fault));
    else actions.complete(zone);
  }

  async function remove(zone: SceneGraphic) {
    const message = 't_shape_edit_delete_confirm';
    if (await confirmAppAlert({ title: 't_delete', message, danger: true })) actions.remove(zone);
  }

  /** For buttons: the zone as it is at the press. */
  const withZone = (action: (zone: SceneGraphic) => void) => () => {
    const zone = findEdited(useGraphicsStore.getState());
    if (zone) action(zone);
  };

  const { cancel } = actions;
  return (
    <MapEditPage
      title={t('t_fine_tag')}
      lock={lock}
      onSave={actions.save}
      canSave={!zoneId}
      hasEdits={hasEdits}
      scene={scene}
      mapName={mapName}
      tools={
        <ToolRow
          tools={zoneTools}
          drawings={zoneDrawings}
          selected={type}
          disabled={isBusy}
          onSelect={(next) => lock.whenReady(() => chooseType(next))}
        />
      }
    >
      {zoneId && (
        <ActionRail
          vertices={
            geometry === 'polygon' || geometry === 'line'
              ? {
                  onAdd: () => run(() => sceneManager.addPointToDrawingInCenter()),
                  onDelete: () => run(() => sceneManager.deleteSelectedPoint()),
                }
              : undefined
          }
          onDelete={cancel && isNewItem(zoneId) ? undefined : withZone(remove)}
          onComplete={withZone(complete)}
          onCancel={cancel && withZone(cancel)}
        />
      )}
      <ZoneChoice
        type={type}
        geometry={geometry}
        disabled={isBusy}
        onGeometry={(next) => chosenType && lock.whenReady(() => create(chosenType, next))}
        gates={gates}
        gateId={gateId}
        onGate={(id) =>
          zoneId &&
          run(() => sceneManager.updateGraphicData(zoneId, { realProductId: id, deviceId: id }))
        }
      />
    </MapEditPage>
  );
}
