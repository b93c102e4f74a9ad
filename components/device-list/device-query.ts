import type { ChoiceId, FilterOptionLists } from '@/api/account';
import type { DeviceListQuery } from '@/api/robot';
import type { TextKey } from '@/locales';

export type FilterKey = 'deviceOnlineStatus' | 'deviceTS' | 'projectIds' | 'useStatus';

interface Filter {
  key: FilterKey;
  title: TextKey;
  /** Where the server's choices for it stand. */
  choices: keyof FilterOptionLists;
}

export const FILTERS: readonly Filter[] = [
  { key: 'deviceOnlineStatus', title: 't_status', choices: 'status' },
  { key: 'deviceTS', title: 't_classify', choices: 'ts' },
  { key: 'projectIds', title: 't_project', choices: 'projects' },
  { key: 'useStatus', title: 't_use_condition', choices: 'serviceCondition' },
];

type Chosen = Partial<Record<FilterKey, ChoiceId | null>>;

/** What the user is looking for. */
export interface DeviceSearch {
  keyword: string;
  chosen: Chosen;
}

/** The server sends one and the same id now as a number, now as a text. */
export const isSameChoice = (one: ChoiceId | null | undefined, other: ChoiceId) =>
  one !== null && one !== undefined && String(one) === String(other);

/** Choosing what is chosen clears the filter. */
export const choose = (chosen: Chosen, key: FilterKey, id: ChoiceId): Chosen => ({
  ...chosen,
  [key]: isSameChoice(chosen[key], id) ? null : id,
});

/** `projectId` is the form in which the server is to get it. */
export function deviceQuery(
  { keyword, chosen }: DeviceSearch,
  page: Pick<DeviceListQuery, 'pageNum' | 'pageSize'>,
  projectId: (id: ChoiceId) => ChoiceId,
): DeviceListQuery {
  return {
    deviceOnlineStatus: chosen.deviceOnlineStatus ?? null,
    deviceType: null,
    keyword,
    pageNum: page.pageNum,
    pageSize: page.pageSize,
    projectIds: chosen.projectIds ? [projectId(chosen.projectIds)] : null,
    useStatus: chosen.useStatus ?? null,
    deviceTS: chosen.deviceTS ?? null,
  };
}
