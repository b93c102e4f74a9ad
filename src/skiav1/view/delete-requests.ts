import { i18n } from '@/locales';
import { type Row, textOf } from '@/locales/texts/row';
import { showAppAlert } from '@/stores/feedback/alert';
import type { SceneManager } from '../scene/manager';

const TITLE: Row = [
  'Confirm deletion',
  '确认删除',
  '削除の確認',
  'Подтвердите удаление',
  '確認刪除',
];
const VERTEX: Row = [
  'Delete point {value} of the plan?',
  '确定删除第 {value} 个规划点吗？',
  'プランの{value}番目の点を削除しますか？',
  'Удалить точку {value} этого плана?',
  '確定要刪除第 {value} 個規劃點嗎？',
];
const WALL: Row = [
  'Delete the current virtual wall?',
  '确定删除当前虚拟墙吗？',
  'この仮想ウォールを削除しますか？',
  'Удалить эту виртуальную стену?',
  '確定要刪除目前的虛擬牆嗎？',
];
const POINT: Row = [
  'Delete the point "{value}"?',
  '确定删除点位“{value}”吗？',
  'ポイント「{value}」を削除しますか？',
  'Удалить точку «{value}»?',
  '確定要刪除點位「{value}」嗎？',
];

const translate = (row: Row, value = '') =>
  textOf(row, i18n.language).replace('{value}', () => value);

function confirmDeletion(message: string, onConfirm: () => void) {
  showAppAlert({
    title: translate(TITLE),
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
  confirmDeletion(translate(VERTEX, `${index + 1}`), () => manager.deletePlanningVertex(id, index));
}

export const requestWallDeletion = (manager: SceneManager) =>
  confirmDeletion(translate(WALL), () => manager.deleteSelectedPlanningWall());

export function requestPointDeletion(manager: SceneManager, pointId: string) {
  const point = manager.businessPoints.find((other) => other.pointId === pointId);
  confirmDeletion(translate(POINT, point?.pointName || pointId), () =>
    manager.deleteBusinessPoint(pointId),
  );
}
