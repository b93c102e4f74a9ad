import { isVertexGraphic } from '../graphics/graphics';
import { createClientId } from '../graphics/ids';
import { DEFAULT_STYLE } from '../graphics/styles';
import type {
  ControlPointId,
  GraphicData,
  GraphicPatch,
  SceneGraphic,
  ScenePoint,
} from '../graphics/types';
import { createEditMutables } from './edit-values';
import { findEdited, findGraphic, ManagerBase } from './manager-base';
import { useGraphicsStore, useMapStore, usePointStore } from './stores';
import { appendVertex, without } from './vertices';

/** Screen points: the side of a new rectangle or ellipse. */
const NEW_BOX_SIDE = 100;

/** What every zone made in the scene starts with. */
const newZone = () => ({
  id: createClientId('g_'),
  style: { ...DEFAULT_STYLE, selectedStrokeColor: 'rgba(100, 149, 237, 0.64)' },
  visible: true,
  locked: false,
  layer: 3,
});

/** The part of the manager that draws and changes zones. */
export class ZoneManager extends ManagerBase {
  readonly graphicEditMutables = createEditMutables();

  get graphics() {
    return useGraphicsStore.getState().graphics;
  }
  get selectedId() {
    return useGraphicsStore.getState().selectedId;
  }
  get drawingGraphicId() {
    return useGraphicsStore.getState().drawingGraphicId;
  }
  get selectedControlPoint() {
    return useGraphicsStore.getState().selectedControlPoint;
  }

  setGraphics(graphics: SceneGraphic[]) {
    useGraphicsStore.getState().setGraphics(graphics);
    this.fitContent();
    this.clearEditStatus('shape');
  }

  /** Each field of the patch replaces the old one whole, `data` too. */
  updateGraphic(id: string, patch: GraphicPatch) {
    if (!findGraphic(this.graphics, id)) return;
    useGraphicsStore.getState().updateGraphic(id, patch);
    this.markEditedCategory('shape');
  }

  /** Changes single fields of `data` and keeps the others. */
  updateGraphicData(id: string, fields: GraphicData) {
    if (!findGraphic(this.graphics, id)) return;
    useGraphicsStore.getState().updateGraphicData(id, fields);
    this.markEditedCategory('shape');
  }

  setSelectedId(id: string | null) {
    const zones = useGraphicsStore.getState();
    zones.setSelectedId(id);
    if (id === null) zones.setSelectedControlPoint(null);
  }

  setSelectedControlPoint(handle: ControlPointId | null) {
    useGraphicsStore.getState().setSelectedControlPoint(handle);
  }

  /** A zone without vertices yet. Gives its id. */
  startDrawing(kind: 'polygon' | 'line'): string {
    const zone = {
      ...newZone(),
      points: [],
      transform: { x: 0, y: 0, width: 0, height: 0, rotation: 0, scaleX: 1, scaleY: 1 },
    };
    this.addZone(
      kind === 'polygon' ? { ...zone, type: kind, closed: true } : { ...zone, type: kind },
    );
    useGraphicsStore.setState({ drawingGraphicId: zone.id, selectedControlPoint: null });
    return zone.id;
  }

  /** A box of a fixed size on the screen, square to its edges. Gives its id. */
  createGraphicInCenter(type: 'rect' | 'ellipse'): string {
    const { x, y } = this.centre;
    const { scale, rotation } = this.getSceneTransform();
    const side = NEW_BOX_SIDE / scale;
    const size = { width: side, height: side };
    const zone = {
      ...newZone(),
      type,
      x: x - side / 2,
      y: y - side / 2,
      ...size,
      transform: { x, y, ...size, rotation: 0 - rotation, scaleX: 1, scaleY: 1 },
    };
    this.addZone(zone);
    useGraphicsStore.setState({ drawingGraphicId: null });
    return zone.id;
  }

  /** Adds and selects it, and edits it from now on. */
  private addZone(zone: SceneGraphic) {
    const zones = useGraphicsStore.getState();
    zones.addGraphic(zone);
    zones.setSelectedId(zone.id);
    useMapStore.getState().setMode('editVertex');
    this.markEditedCategory('shape');
  }

  addPointToDrawing(point: ScenePoint) {
    const zone = findGraphic(this.graphics, this.drawingGraphicId);
    const points = appendVertex(zone, point);
    if (zone && points) this.updateGraphic(zone.id, { points });
  }

  addPointToSelectedGraphic(point: ScenePoint) {
    if (this.drawingGraphicId) return;
    const points = this.appendToZone(findGraphic(this.graphics, this.selectedId), point);
    if (points) this.setSelectedControlPoint(`point_${points.length - 1}`);
  }

  addPointToDrawingInCenter() {
    this.appendToZone(findEdited(useGraphicsStore.getState()), this.centre);
  }

  private appendToZone(zone: SceneGraphic | undefined, point: ScenePoint) {
    const points = appendVertex(zone, point);
    if (zone && points) this.setZonePoints(zone.id, points);
    return points;
  }

  /** The edit values get a list of their own: drags change it. */
  private setZonePoints(id: string, points: ScenePoint[]) {
    this.graphicEditMutables.editPoints.set([...points]);
    this.updateGraphic(id, { points });
  }

  finishDrawing() {
    useGraphicsStore.getState().resetEditState();
    usePointStore.getState().resetEditState();
    useMapStore.getState().setMode('select');
  }

  /** The zone being drawn, or else the selected one. */
  deleteSelected() {
    const zones = useGraphicsStore.getState();
    const zone = findEdited(zones);
    if (!zone) return;
    zones.deleteGraphic(zone.id);
    this.markEditedCategory('shape');
    if (zones.selectedId === zone.id) useMapStore.getState().setMode('select');
  }

  /** The selected vertex, or the one under the centre of the view; even the last one. */
  deleteSelectedPoint() {
    const zones = useGraphicsStore.getState();
    const zone = findEdited(zones);
    if (!zone || !isVertexGraphic(zone)) return;
    const index = this.findVertex(zone, zones.selectedControlPoint);
    if (!zone.points[index]) return;
    zones.setSelectedControlPoint(null);
    this.setZonePoints(zone.id, without(zone.points, index));
  }
}
