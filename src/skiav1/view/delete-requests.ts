/*
 * Asks before something is deleted. Each request puts its own words and its own deletion into the
 * same alert, and the manager is called only when the delete button is pressed.
 */
import { labelText } from '@/locales/spoken-labels';
import { showAppAlert } from '@/stores/feedback/alert';
import type { SceneManager } from '../scene/manager';

function confirmDeletion(message: string, onConfirm: () => void) {
  showAppAlert({
    title: labelText('confirmDeletion'),
    message,
    actions: [
      { key: 'cancel', label: 't_text_common_cancel', variant: 'primary' },
      { key: 'delete', label: 't_delete', variant: 'danger', onPress: onConfirm },
    ],
  });
}

export function requestVertexDeletion(manager: SceneManager, index: number) {
  // Taken when the question is asked: a selection that changes meanwhile doesn't redirect the
  // deletion.
  const id = manager.selectedPlanningId;
  if (!id) return;
  // People count from 1, so index 0 is read out as vertex 1.
  confirmDeletion(labelText('deleteVertex', `${index + 1}`), () =>
    manager.deletePlanningVertex(id, index),
  );
}

export const requestWallDeletion = (manager: SceneManager) =>
  confirmDeletion(labelText('deleteWall'), () => manager.deleteSelectedPlanningWall());

export function requestPointDeletion(manager: SceneManager, pointId: string) {
  const point = manager.businessPoints.find((other) => other.pointId === pointId);
  // An empty name falls back to the id, as does a point that isn't found.
  confirmDeletion(labelText('deletePoint', point?.pointName || pointId), () =>
    manager.deleteBusinessPoint(pointId),
  );
}
