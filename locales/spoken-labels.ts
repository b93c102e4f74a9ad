import { useAppTranslation } from '.';
import { type Row, textOf } from './texts/row';

const LABELS = {
  close: ['Close', '关闭', '閉じる', 'Закрыть', '關閉'],
  showPassword: ['Show password', '显示密码', 'パスワードを表示', 'Показать пароль', '顯示密碼'],
  reload: ['Reload', '重新加载', '再読み込み', 'Обновить', '重新載入'],
  firstPage: ['First page', '第一页', '最初のページ', 'Первая страница', '第一頁'],
  previousPage: ['Previous page', '上一页', '前のページ', 'Предыдущая страница', '上一頁'],
  nextPage: ['Next page', '下一页', '次のページ', 'Следующая страница', '下一頁'],
  lastPage: ['Last page', '最后一页', '最後のページ', 'Последняя страница', '最後一頁'],
  goToPage: ['Go to page', '跳转到该页', 'ページへ移動', 'Перейти к странице', '跳至該頁'],
} satisfies Record<string, Row>;

/** Names buttons that show only a picture to screen readers, where no catalogue has a text. */
export function useSpokenLabels() {
  const { currentLanguage } = useAppTranslation();
  return (label: keyof typeof LABELS) => textOf(LABELS[label], currentLanguage);
}
