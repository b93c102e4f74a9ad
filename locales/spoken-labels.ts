/*
 * Keeps short labels and questions in five languages outside the catalogues, so they are not
 * looked up with `t`. `labelText` picks a text by the language's position in `LANGUAGES`, which
 * must match the order of `Row`, and fills in its value. `useSpokenLabels` wraps it for
 * components, taking the language from `useAppTranslation` so that labels follow a language
 * change.
 */
import { i18n, useAppTranslation } from '.';
import type { Row } from './texts/row';

/** The texts that no catalogue has. */
const LABELS = {
  close: ['Close', '关闭', '閉じる', 'Закрыть', '關閉'],
  showPassword: ['Show password', '显示密码', 'パスワードを表示', 'Показать пароль', '顯示密碼'],
  copy: ['Copy', '复制', 'コピー', 'Копировать', '複製'],
  reload: ['Reload', '重新加载', '再読み込み', 'Обновить', '重新載入'],
  firstPage: ['First page', '第一页', '最初のページ', 'Первая страница', '第一頁'],
  previousPage: ['Previous page', '上一页', '前のページ', 'Предыдущая страница', '上一頁'],
  nextPage: ['Next page', '下一页', '次のページ', 'Следующая страница', '下一頁'],
  lastPage: ['Last page', '最后一页', '最後のページ', 'Последняя страница', '最後一頁'],
  selectSeveral: ['Select several', '多选', '複数選択', 'Выбрать несколько', '多選'],
  selectAll: ['Select all', '全选', 'すべて選択', 'Выбрать все', '全選'],
  follow: ['Follow the robot', '跟随机器人', 'ロボットを追従', 'Следить за роботом', '跟隨機器人'],
  less: ['Less', '减少', '減らす', 'Меньше', '減少'],
  more: ['More', '增加', '増やす', 'Больше', '增加'],
  joystick: ['Joystick', '摇杆', 'ジョイスティック', 'Джойстик', '搖桿'],
  black: ['Black', '黑色', '黒', 'Чёрный', '黑色'],
  white: ['White', '白色', '白', 'Белый', '白色'],
  goToPage: ['Go to page', '跳转到该页', 'ページへ移動', 'Перейти к странице', '跳至該頁'],

  changeFailed: [
    "That couldn't be changed",
    '修改失败',
    '変更できませんでした',
    'Не удалось изменить',
    '修改失敗',
  ],
  // The robot sends this notice as a code.
  noWayBack: [
    "The return map can't be reached: the robot can't return",
    '返航地图无法到达，无法返航',
    '帰還マップに到達できないため、帰還できません',
    'Карта возврата недоступна: робот не может вернуться',
    '無法到達返回地圖，無法返回',
  ],
  otherCorrection: [
    'The robot has an unfinished correction of the map "{value}". Open that map to continue it.',
    '机器人对地图“{value}”的修整尚未完成。请打开该地图继续。',
    'ロボットはマップ「{value}」の補正を完了していません。続けるには、そのマップを開いてください。',
    'Робот не завершил коррекцию карты «{value}». Чтобы продолжить, откройте эту карту.',
    '機器人對地圖「{value}」的修整尚未完成。請開啟該地圖繼續。',
  ],

  // The map asks before it deletes; {value} is a number or a name.
  confirmDeletion: [
    'Confirm deletion',
    '确认删除',
    '削除の確認',
    'Подтвердите удаление',
    '確認刪除',
  ],
  deleteVertex: [
    'Delete point {value} of the plan?',
    '确定删除第 {value} 个规划点吗？',
    'プランの{value}番目の点を削除しますか？',
    'Удалить точку {value} этого плана?',
    '確定要刪除第 {value} 個規劃點嗎？',
  ],
  deleteWall: [
    'Delete the current virtual wall?',
    '确定删除当前虚拟墙吗？',
    'この仮想ウォールを削除しますか？',
    'Удалить эту виртуальную стену?',
    '確定要刪除目前的虛擬牆嗎？',
  ],
  deletePoint: [
    'Delete the point "{value}"?',
    '确定删除点位“{value}”吗？',
    'ポイント「{value}」を削除しますか？',
    'Удалить точку «{value}»?',
    '確定要刪除點位「{value}」嗎？',
  ],
} satisfies Record<string, Row>;

type Label = keyof typeof LABELS;

/** Of a label's texts, in their order. The other languages show English. */
const LANGUAGES = ['en_US', 'zh_CN', 'ja_JP', 'ru_RU', 'zh_TW'];

/**
 * The default language is read from `i18n` at each call, so code outside components gets the
 * current one, but nothing draws a component again when it changes. With "ru_RU" the index is 3,
 * the Russian text; with "de_DE" it is -1, where a row has nothing, so the English text at 0 is
 * taken.
 */
export function labelText(label: Label, value = '', language = i18n.language) {
  const texts: Row = LABELS[label];
  // The value comes from a function because `replace` would give "$&" or "$1" in a plain string a
  // special meaning, and a point's name may hold such characters. Just the first {value} is
  // filled.
  return (texts[LANGUAGES.indexOf(language)] ?? texts[0]).replace('{value}', () => value);
}

/** Names buttons that show only a picture to screen readers, where no catalogue has a text. */
export function useSpokenLabels() {
  const { currentLanguage } = useAppTranslation();
  // The value is empty here, so a text with {value} would show a gap; call `labelText` directly
  // for those.
  return (label: Label) => labelText(label, '', currentLanguage);
}
