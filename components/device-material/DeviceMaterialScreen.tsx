/*
 * Lists the wear parts of the robot named by the route, each with what is left of it. A row hands
 * its whole part to the next page inside the route's parameters, so that page can show it without
 * a request of its own.
 */
import { getDeviceMaterialApi } from '@/api/device';
import { listOf } from '@/components/page/answers';
import { ListPage } from '@/components/page/ListPage';
import { useLoad } from '@/components/page/use-load';
import { useRouteRobotId } from '@/components/shell/use-route-robot-id';
import { MenuRow } from '@/components/widgets/ListRow';
import { writeRecordParam } from '@/lib/route-record';
import { withUnit } from '@/lib/values';
import { useAppTranslation } from '@/locales';

/** How long the wear parts of a robot will last. */
export function DeviceMaterialScreen() {
  const { t } = useAppTranslation();
  const id = useRouteRobotId();
  const getParts = () => listOf(getDeviceMaterialApi({ id, page: 1, pageSize: 20 }));
  // Without an id nothing is requested. `onReturn` matters after a reset: the part's page goes
  // back to this list, which must then show the new percentage.
  const parts = useLoad(id ? getParts : null, [id], {
    onReturn: true,
    log: 'get device material failed',
  });
  return (
    <ListPage title={t('t_device_maintain')} load={parts}>
      {parts.data?.map((part) => (
        <MenuRow
          key={part.type}
          label={part.name}
          value={`${t('t_left')} ${withUnit(part.percent, '%')}`}
          href={{
            pathname: '/device-material/materialInfo',
            params: { item: writeRecordParam(part) },
          }}
        />
      ))}
    </ListPage>
  );
}
