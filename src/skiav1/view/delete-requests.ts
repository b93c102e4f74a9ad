import { i18n } from '@/locales';
import { showAppAlert } from '@/stores/feedback/alert';
import type { SceneManager } from '../scene/manager';

function confirmDeletion(message: string, onConfirm: () => void) {
  showAppAlert({
    title: 't_map_view_delete_title',
    message,
    actions: [
      { key: 'cancel', label: 't_text_common_cancel', variant: 'primary' },
      { key: 'delete', label: 't_delete', variant: 'danger', onPress: onConfirm },
    ],
  });
}

export function requestVertexDeletion(manager: SceneManager, index: number) {
  const id = manager.selectedPlanningId;
  if (!id) return;
  confirmDeletion(i18n.t('t_map_view_delete_vertex', { number: index + 1 }), () =>
    manager.deletePlanningVertex(id, index),
  );
}

export const requestWallDeletion = (manager: SceneManager) =>
  confirmDeletion('t_map_view_delete_wall', () => manager.deleteSelectedPlanningWall());

export function requestPointDeletion(manager: SceneManager, pointId: string) {
  const point = manager.businessPoints.find((other) => other.pointId === pointId);
  confirmDeletion(i18n.t('t_map_view_delete_point', { name: point?.pointName || pointId }), () =>
    manager.deleteBusinessPoint(pointId),
  );
}
