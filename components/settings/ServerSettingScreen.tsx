/*
 * Offers the configured servers as choices and holds the pick apart from the store until it is
 * saved. `save` waits for the alert and does nothing when it is declined; otherwise the code goes
 * to `changeServer`, which is not awaited.
 */
import { useState } from 'react';
import { ListPage } from '@/components/page/ListPage';
import { ChoiceRow } from '@/components/widgets/ListRow';
import { serverList } from '@/config/servers';
import { useAppTranslation } from '@/locales';
import { useAppStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { changeServer } from './change-server';
import { SaveButton } from './SaveButton';

export function ServerSettingScreen() {
  const { t } = useAppTranslation();
  // The initializer runs at mount only, so the list opens on the server in use.
  const [chosen, setChosen] = useState(() => useAppStore.getState().serverCode);

  const save = async () => {
    if (await confirmAppAlert({ message: 't_change_server_reminder' })) changeServer(chosen);
  };

  return (
    <ListPage title={t('t_server_setting')} headerRight={<SaveButton onPress={save} />}>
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
