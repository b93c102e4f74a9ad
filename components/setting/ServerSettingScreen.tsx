/*
 * Lets the user pick one of the configured servers and moves the app there after a confirmation.
 * The pick is local state, so a tap on a row changes nothing beyond this screen until the save
 * button is pressed and the alert confirmed.
 */
import { useState } from 'react';
import { BarButton } from '@/components/page/BarButton';
import { ListPage } from '@/components/page/ListPage';
import { ChoiceRow } from '@/components/widgets/ListRow';
import { serverList } from '@/config/servers';
import { useAppTranslation } from '@/locales';
import { useAppStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { changeServer } from './change-server';

export function ServerSettingScreen() {
  const { t } = useAppTranslation();
  // Read once without subscribing, so a later change of the store leaves the pick alone.
  const [chosen, setChosen] = useState(() => useAppStore.getState().serverCode);

  const save = async () => {
    if (await confirmAppAlert({ message: 't_change_server_reminder' })) changeServer(chosen);
  };

  return (
    <ListPage
      title={t('t_server_setting')}
      headerRight={<BarButton title={t('t_save')} onPress={save} />}
    >
      {serverList.map(({ code, label }) => (
        <ChoiceRow
          key={code}
          label={t(label)}
          chosen={code === chosen}
          onChoose={() => setChosen(code)}
        />
      ))}
    </ListPage>
  );
}
