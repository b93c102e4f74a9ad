import { useLocalSearchParams } from 'expo-router';
import { getDeviceMaterialApi } from '@/api/device';
import { listOf } from '@/components/page/answers';
import { ListPage } from '@/components/page/ListPage';
import { useLoad } from '@/components/page/use-load';
import { MenuRow } from '@/components/widgets/ListRow';
import { writeRecordParam } from '@/lib/route-record';
import { normalizeRouteParam, withUnit } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useUserStore } from '@/stores';

/** How long the wear parts of a robot will last. */
export function DeviceMaterialScreen() {
  const { t } = useAppTranslation();
  const id = normalizeRouteParam(useLocalSearchParams().id);
  const parts = useLoad(
    () =>
      listOf(
        getDeviceMaterialApi({
          ...useUserStore.getState().getOpenidAndToken(),
          ...(id && { id }),
          page: 1,
          pageSize: 20,
        }),
      ),
    [id],
    { onReturn: true, log: 'get device material failed' },
  );
  return (
    <ListPage title={t('t_device_maintain')} load={parts}>
      {parts.data?.map((part) => (
        <MenuRow
          key={part.type}
          label={part.name}
          value={`${t('t_left')}\u00a0${withUnit(part.percent, '%')}`}
          href={{
            pathname: '/device-material/materialInfo',
            params: { item: writeRecordParam(part) },
          }}
        />
      ))}
    </ListPage>
  );
}
