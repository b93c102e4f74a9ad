/*
 * Lists the links to the settings pages, with the current language and server as values beside
 * theirs. Both come through store selectors, so the rows follow a change that is made on the pages
 * they lead to.
 */
import { ListPage } from '@/components/page/ListPage';
import { MenuRow } from '@/components/widgets/ListRow';
import { getServerLabelByCode, serverList } from '@/config/servers';
import { languageTypeObj, resolveI18nText, useAppTranslation } from '@/locales';
import { useAppStore } from '@/stores';

export function SettingIndexScreen() {
  const { t } = useAppTranslation();
  const language = useAppStore((state) => state.language);
  // A code without a label is shown as it stands, and with a single configured server the row is
  // left out.
  const serverCode = useAppStore((state) => state.serverCode);
  return (
    <ListPage title={t('t_setting')}>
      <MenuRow label={t('t_message_setting')} href="/setting/messageSetting" />
      <MenuRow
        label={t('t_language_setting')}
        value={languageTypeObj[language] ?? language}
        href="/language-management"
      />
      {serverList.length > 1 && (
        <MenuRow
          label={t('t_server_setting')}
          value={resolveI18nText(getServerLabelByCode(serverCode) ?? serverCode, t)}
          href="/setting/serverSetting"
        />
      )}
      <MenuRow label={t('t_home_scan_qr_code')} href="/pages-locale/home" />
    </ListPage>
  );
}
