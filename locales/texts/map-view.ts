import type { Row } from './row';

/** Questions that the map itself asks. */
export const MAP_VIEW = {
  t_map_view_delete_title: [
    'Confirm deletion',
    '确认删除',
    '削除の確認',
    'Подтвердите удаление',
    '確認刪除',
  ],
  t_map_view_delete_vertex: [
    'Delete point {number} of the plan?',
    '确定删除第 {number} 个规划点吗？',
    'プランの{number}番目の点を削除しますか？',
    'Удалить точку {number} этого плана?',
    '確定要刪除第 {number} 個規劃點嗎？',
  ],
  t_map_view_delete_wall: [
    'Delete the current virtual wall?',
    '确定删除当前虚拟墙吗？',
    'この仮想ウォールを削除しますか？',
    'Удалить эту виртуальную стену?',
    '確定要刪除目前的虛擬牆嗎？',
  ],
  t_map_view_delete_point: [
    'Delete the point "{name}"?',
    '确定删除点位“{name}”吗？',
    'ポイント「{name}」を削除しますか？',
    'Удалить точку «{name}»?',
    '確定要刪除點位「{name}」嗎？',
  ],
} satisfies Record<string, Row>;
