/*
 * Lists the organisation's devices with search and filters, and makes one of them the user's
 * current robot. Before switching, the device is looked up again on the server; if it isn't surely
 * free, the user must confirm. After the switch the former robot is dropped from the store first,
 * then the realtime side is told, then the list is reloaded. The logo in the header opens a dialog
 * about the organisation.
 */
import { useCallback, useState } from 'react';
import { getUserorganApi } from '@/api/account';
import { setDeviceSwitchApi } from '@/api/device';
import { Realtime_WS } from '@/api/realtime';
import { type CloudDeviceListItem, getRobotDeviceLisApi } from '@/api/robot';
import { DeviceFinder } from '@/components/device-list/DeviceFinder';
import { deviceQuery } from '@/components/device-list/device-query';
import { useDeviceList } from '@/components/device-list/use-device-list';
import { dataOf, isAccepted, tellFailure } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { EndlessList } from '@/components/page/EndlessList';
import { NavBar } from '@/components/page/NavBar';
import { useLoad } from '@/components/page/use-load';
import { PAGE_SIZE } from '@/components/page/use-pages';
import { fading } from '@/components/theme/press';
import { designTokens } from '@/components/theme/tokens';
import { InfoDialog } from '@/components/widgets/InfoDialog';
import { OrgLogo } from '@/components/widgets/OrgLogo';
import { Pressable } from '@/components/widgets/Pressable';
import { sentLength } from '@/lib/json';
import { useSingleFlight } from '@/lib/use-single-flight';
import { recordsOf, wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useRobotStore, useUserStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { hideLoading, showLoading } from '@/stores/feedback/loading';
import { DeviceRow } from './DeviceRow';

/** Of devices whose names contain that of another one. */
const MOST_PAGES = 5;

/** Somebody may have taken it since the list was loaded. One that isn't found may be anybody's. */
async function isStillFree({ deviceId, deviceName, useStatus }: CloudDeviceListItem) {
  // Already taken or of unknown status in the loaded list: the question comes anyway, so no
  // request is spent.
  if (useStatus !== 0) return false;
  // Searches by name without the filters set on the screen, which could hide the device.
  const search = { keyword: wordsOf(deviceName), chosen: {} };
  for (let pageNum = 1; pageNum <= MOST_PAGES; pageNum++) {
    const query = deviceQuery(search, { pageNum, pageSize: PAGE_SIZE }, String);
    const list = (await dataOf(getRobotDeviceLisApi(query)))?.list;
    // Names may be shared or contain one another, so only the id tells which device it is.
    const now = recordsOf(list).find((device) => device.deviceId === deviceId);
    // Only status 2 asks for a confirmation here; a device that has meanwhile got status 1 passes.
    if (now) return now.useStatus !== 2;
    // A page that isn't full is the last one. With pages of 20, an answer of 7 ends the search,
    // and 5 full pages end it after 100 devices.
    if (sentLength(list) < PAGE_SIZE) break;
  }
  // Not found doesn't forbid the switch, it only leads to the question.
  return false;
}

/** All devices of the user's organisation: one of them can be made the user's current robot. */
export function AllDeviceScreen() {
  const { t } = useAppTranslation();
  const list = useDeviceList({ projectId: String });
  const { devices } = list;

  const [use] = useSingleFlight(async (device: CloudDeviceListItem) => {
    const title = wordsOf(device.deviceName);
    const question = { title, message: 't_take_occupied_device', danger: true };
    showLoading(t('t_using'));
    let isFree: boolean;
    try {
      isFree = await isStillFree(device);
    } catch (error) {
      // A failed check ends the attempt without a switch; the `finally` below still takes the
      // cover away.
      return tellFailure(error);
    } finally {
      // The cover has to go before the question appears, and it is shown again for the switch
      // itself.
      hideLoading();
    }
    if (!isFree && !(await confirmAppAlert(question))) return;
    showLoading(t('t_using'));
    // Kept in a variable because two places wait for it: the `catch` for a lost answer and
    // `isAccepted` for the result.
    const request = setDeviceSwitchApi({ id: device.deviceId });
    // Runs from the `catch` if the request is rejected, or at the end if it was accepted. Any
    // other outcome leaves the present robot in place.
    const takeOver = () => {
      // Nothing may reach the former robot any more.
      useRobotStore.getState().loseRobot();
      Realtime_WS.emit('devicesoffline');
      devices.reload();
    };
    // Without an answer it may be the user's all the same.
    request.catch(takeOver);
    const isUsed = await isAccepted(request);
    hideLoading();
    if (isUsed) takeOver();
  });
  // Stays the same function as long as `use` does, so the list isn't given a new renderer at each
  // render.
  const renderRow = useCallback(
    (device: CloudDeviceListItem) => <DeviceRow device={device} onUse={use} />,
    [use],
  );

  return (
    <CommonPage>
      <NavBar title={t('t_all_device')} headerRight={<Organisation />} />
      <DeviceFinder list={list} onClear={() => list.find('')} />
      <EndlessList of={devices} coversApp renderRow={renderRow} />
    </CommonPage>
  );
}

/** The logo of whose devices these are; it tells more. */
function Organisation() {
  const { t } = useAppTranslation();
  const token = useUserStore((state) => state.token);
  // Without a token there is no loader and nothing is asked. The token is also the key, so another
  // login fetches its own organisation.
  const { data } = useLoad(token ? () => dataOf(getUserorganApi()) : undefined, [token], {
    log: 'Failed to get options:',
  });
  // A user may belong to none.
  const orgInfo = data ?? {};
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={wordsOf(orgInfo.name) || t('t_robot_org')}
        hitSlop={4}
        onPress={() => setOpen(true)}
        style={fading(designTokens.ICON_BUTTON_STYLE)}
      >
        <OrgLogo uri={orgInfo.logoUrl} size={36} />
      </Pressable>
      <InfoDialog
        orgInfo={orgInfo}
        sentence={orgInfo.name ? t('t_tx_info') : ''}
        hint={t('t_you_can_check_device_online_offline_status')}
        visible={isOpen}
        onClose={() => setOpen(false)}
      />
    </>
  );
}
