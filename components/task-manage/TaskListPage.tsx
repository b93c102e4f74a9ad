/*
 * Lays out a page of tasks without knowing their type: a selection bar, a list that can be
 * reloaded, and a foot with one button. The caller brings the rows, the state of the load and the
 * selection. That selection decides whether the button deletes or creates.
 */
import type { ReactNode } from 'react';
import type { FlatListProps } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { CommonPage } from '@/components/page/CommonPage';
import { LongList } from '@/components/page/LongList';
import { PageFoot } from '@/components/page/PageFoot';
import { SelectionBar } from '@/components/page/SelectionBar';
import { StatePanel } from '@/components/page/StatePanel';
import type { LoadStatus } from '@/components/page/use-load';
import type { Selection } from '@/components/page/use-selection';
import { colors } from '@/components/theme/colors';
import { useAppTranslation } from '@/locales';
import { ReloadControl } from '@/platform/reload-control';

interface TaskListPageProps<T>
  extends Pick<FlatListProps<T>, 'data' | 'keyExtractor' | 'renderItem'> {
  /**
   * Only the presence of `data` matters here. An empty array is truthy, so a first task can be
   * created on a robot that has none, while undefined keeps the button disabled.
   */
  list: LoadStatus & { data?: unknown };
  selection: Selection;
  deleteTitle: string;
  /**
   * Called without a look at the number of ticks, so the caller has to cope with an empty
   * selection.
   */
  onDelete: () => Promise<unknown>;
  onCreate: () => Promise<unknown>;
  /** The windows of the page. */
  children: ReactNode;
}

/** The tasks of a robot, and below them a button: for a new one, or to delete those selected. */
export function TaskListPage<T>({
  list,
  selection,
  deleteTitle,
  onDelete,
  onCreate,
  children,
  ...rows
}: TaskListPageProps<T>) {
  const { t } = useAppTranslation();
  return (
    <CommonPage backgroundColor={colors.ground} dismissKeyboardOnPress={false}>
      <SelectionBar title={t('t_task_manage')} selection={selection} />
      <LongList
        {...rows}
        refreshControl={<ReloadControl refreshing={list.reloading} onReload={list.reload} />}
        ListEmptyComponent={<StatePanel of={list} />}
      />
      <PageFoot>
        {selection.isOn ? (
          <FormButton danger iconName="trash-outline" title={deleteTitle} onPress={onDelete} />
        ) : (
          <FormButton
            iconName="add"
            title={t('t_create_task')}
            // The new name depends on the others.
            disabled={!list.data}
            onPress={onCreate}
          />
        )}
      </PageFoot>
      {children}
    </CommonPage>
  );
}
