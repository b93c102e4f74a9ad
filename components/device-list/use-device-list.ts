import { useEffect, useState } from 'react';
import { type ChoiceId, getAccountProjectsApi } from '@/api/account';
import { getRobotDeviceLisApi } from '@/api/robot';
import { dataOf, Refusal } from '@/components/page/answers';
import { useLoad } from '@/components/page/use-load';
import { PAGE_SIZE, usePages } from '@/components/page/use-pages';
import { useAppTranslation } from '@/locales';
import { useUserStore } from '@/stores';
import { onRobotRename } from '@/stores/robot-renames';
import { choose, type DeviceSearch, deviceQuery, type FilterKey } from './device-query';

interface Search extends DeviceSearch {
  /** Counts what the user has sent: the same words again ask again. */
  turn: number;
}

interface DeviceListOptions {
  /** The form in which the server is to get a project's id. */
  projectId?: (id: ChoiceId) => ChoiceId;
  /** Hears of each page that the server gave or refused. */
  onAnswer?: (refusal?: Refusal) => void;
}

export type DeviceList = ReturnType<typeof useDeviceList>;

/** The devices that a user may see, as far as they fit what the user looks for. */
export function useDeviceList({ projectId = (id) => id, onAnswer }: DeviceListOptions = {}) {
  const token = useUserStore((state) => state.token);
  const [search, setSearch] = useState<Search>({ keyword: '', chosen: {}, turn: 0 });

  // Their names come in the language of the app.
  const { currentLanguage } = useAppTranslation();
  const choices = useLoad(
    token ? () => dataOf(getAccountProjectsApi()) : undefined,
    [token, currentLanguage],
    { log: 'Failed to get options:' },
  );

  const getPage = async (pageNum: number) => {
    try {
      const query = deviceQuery(search, { pageNum, pageSize: PAGE_SIZE }, projectId);
      const answer = await dataOf(getRobotDeviceLisApi(query));
      onAnswer?.();
      return answer?.list;
    } catch (error) {
      if (error instanceof Refusal) onAnswer?.(error);
      throw error;
    }
  };
  const devices = usePages(token ? getPage : undefined, [token, JSON.stringify(search)], {
    keyOf: ({ deviceId }) => deviceId,
    log: 'Failed to get robot list:',
  });
  const { reload } = devices;
  useEffect(() => onRobotRename(reload), [reload]);

  return {
    devices,
    choices,
    chosen: search.chosen,
    find: (keyword: string) => setSearch({ ...search, keyword, turn: search.turn + 1 }),
    choose: (key: FilterKey, id: ChoiceId) =>
      setSearch({ ...search, chosen: choose(search.chosen, key, id) }),
  };
}
