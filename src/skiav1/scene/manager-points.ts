/*
 * Places and changes points in `usePointStore` and marks them as unsaved. Changes by id are
 * dropped when no such point exists, so a stale id sets no mark. Loading a list fits the view and
 * clears the mark.
 */
import { createClientId } from '../graphics/ids';
import type { PointViewModel } from '../graphics/types';
import { ZoneManager } from './manager-zones';
import { usePointStore } from './stores';

/** The part of the manager that places and changes business points. */
export class PointManager extends ZoneManager {
  get businessPoints() {
    return usePointStore.getState().points;
  }
  get selectedPointId() {
    return usePointStore.getState().selectedPointId;
  }

  setBusinessPoints(points: PointViewModel[]) {
    usePointStore.getState().setPoints(points);
    this.fitContent();
    this.clearEditStatus('point');
  }

  updateBusinessPoint(pointId: string, patch: Partial<PointViewModel>) {
    // Checked here because the mark below is set without asking whether the store changed
    // anything.
    if (!this.hasPoint(pointId)) return;
    usePointStore.getState().updatePoint(pointId, patch);
    this.markEditedCategory('point');
  }

  deleteBusinessPoint(pointId: string) {
    if (!this.hasPoint(pointId)) return;
    usePointStore.getState().deletePoint(pointId);
    this.markEditedCategory('point');
  }

  private hasPoint(pointId: string) {
    return this.businessPoints.some((point) => point.pointId === pointId);
  }

  selectBusinessPoint(pointId: string | null) {
    usePointStore.getState().setSelectedPointId(pointId);
  }

  /** Gives its id. The caller selects it and switches to editing. */
  createBusinessPointInCenter(
    template: Pick<PointViewModel, 'pointType'> & Partial<PointViewModel>,
  ): string {
    const pointId = createClientId('point_');
    // Only the fields named here are taken from the template. Position and angle come from the
    // view, so a template with `x: 7` still lands at the centre, and `assistWidth` is dropped.
    usePointStore.getState().addPoint({
      pointId,
      pointName: template.pointName ?? '',
      pointType: template.pointType,
      ...this.centre,
      angle: this.rotation.get(),
      deletable: template.deletable ?? false,
      visible: template.visible ?? true,
      locked: template.locked ?? false,
    });
    this.markEditedCategory('point');
    return pointId;
  }
}
