/*
 * Lists the devices that a user may look at, with search and filters, and opens a tapped one on
 * its map. One `useDeviceList` feeds both the finder and the endless list, and its answers also
 * decide whether the notice for users without a project replaces them. Pulling renews the user's
 * role together with the list, in both views. A tapped row asks for the device's map first and
 * then hands over to the map page with robot and map packed into one parameter.
 */
import { useEffect, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import type { Edge } from 'react-native-safe-area-context';
import { getDeviceUsemapApi } from '@/api/device';
import { type CloudDeviceListItem, robotDeviceStatusApi } from '@/api/robot';
import { DeviceFinder } from '@/components/device-list/DeviceFinder';
import { DeviceSummary } from '@/components/device-list/DeviceSummary';
import { useDeviceList } from '@/components/device-list/use-device-list';
import { CommonPage } from '@/components/page/CommonPage';
import { EndlessList } from '@/components/page/EndlessList';
import { renewRole } from '@/components/shell/confirm-session';
import type { UserMapRouteItem } from '@/components/shell/route-items';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { logFailure } from '@/lib/log';
import { writeRecordParam } from '@/lib/route-record';
import { useAppTranslation } from '@/locales';
import { ReloadControl } from '@/platform/reload-control';
import { useRobotStore } from '@/stores';
import { EmptyPanel } from './EmptyPanel';
import { NoProjectPicture } from './pictures';

/**
 * The one refusal that replaces the list by the notice; after any other, the list stays.
 */
const NO_PROJECT = 513;

/** The tab bar keeps clear of the lower one. */
const EDGES: Edge[] = ['top', 'left', 'right'];

/** Where a user who may only view begins: the devices to look at. */
export function UserHome() {
  const { t } = useAppTranslation();
  // Starts as true, so the notice does not flash up before the first answer.
  const [hasProject, setHasProject] = useState(true);
  const list = useDeviceList({
    // An answer without a refusal gives `undefined`, which differs from 513 as well, so the list
    // returns by itself once the user has joined a project.
    onAnswer: (refusal) => setHasProject(refusal?.code !== NO_PROJECT),
  });
  const { state, reloading } = list.devices;
  // Once he may do more, what he has only looked at is still not his.
  useEffect(() => () => useRobotStore.getState().loseRobot(), []);
  const reload = () => {
    // An administrator may let the user do more by now.
    renewRole();
    // Only the list is waited for; the role is renewed alongside. Should the role in the store
    // change, `Home` replaces this whole screen.
    return list.devices.reload();
  };

  // The hooks above run in this case too, so pulling here still reloads the list and can lead back
  // to it. A first load counts as refreshing as well, since the notice has no other sign of it.
  if (!hasProject) {
    return (
      <CommonPage edges={EDGES}>
        <ScrollView
          contentContainerStyle={styles.notice}
          refreshControl={
            <ReloadControl refreshing={state === 'loading' || reloading} onReload={reload} />
          }
        >
          <EmptyPanel
            picture={<NoProjectPicture />}
            text={t('t_not_joined_please_contact_the_administrator')}
          />
        </ScrollView>
      </CommonPage>
    );
  }
  // `reload` has to come after the spread: it replaces the list's own, so that pulling the list
  // renews the role, too.
  return (
    <CommonPage edges={EDGES}>
      <View style={styles.title}>
        <ThemedText accessibilityRole="header" style={styles.titleText}>
          {t('t_all_device')}
        </ThemedText>
        <Chevron />
      </View>
      <DeviceFinder list={list} />
      <EndlessList of={{ ...list.devices, reload }} renderRow={renderDevice} />
    </CommonPage>
  );
}

/**
 * Stands outside the component, so the list gets the same function at every drawing.
 */
const renderDevice = (device: CloudDeviceListItem) => <DeviceRow device={device} />;

/** A tap shows the device on its map. */
function DeviceRow({ device }: { device: CloudDeviceListItem }) {
  const [handOver, isOpening] = useHandOver();
  // The address is given as a function because it is known only after the map has been asked for.
  // `isOpening` shows the spinner meanwhile, in this row alone, as each row has its own
  // `useHandOver`.
  const open = () =>
    handOver(async () => ({
      pathname: '/realtime/userMap',
      params: { item: writeRecordParam(await askForMap(device)) },
    }));
  return (
    <Pressable
      accessibilityRole="button"
      aria-busy={isOpening}
      onPress={open}
      style={({ pressed }) => [styles.row, pressed && { backgroundColor: colors.pressedCard }]}
    >
      <DeviceSummary device={device} />
      <View style={styles.end}>
        {isOpening ? <ActivityIndicator size="small" color={colors.tint} /> : <Chevron />}
      </View>
    </Pressable>
  );
}

async function askForMap({ deviceId, deviceName }: CloudDeviceListItem): Promise<UserMapRouteItem> {
  // For the server's sake: nobody needs its answer.
  robotDeviceStatusApi({ deviceId }).catch((error) => logFailure('[device-status]', error));
  // A refusal comes back as a code and still opens the page without a map. An error thrown here is
  // not caught and goes on to `handOver`.
  const { code, data } = await getDeviceUsemapApi({ id: deviceId });
  // `||` makes an empty name fall back to the one from the list, too. Spreading `false` or
  // `undefined` adds nothing, so a refused or missing map leaves `{ name: '' }`, while a map that
  // came brings its own fields and may replace that name.
  return {
    robotInfo: { robotId: deviceId, id: deviceId, name: data?.robot_name || deviceName },
    mapInfo: { name: '', ...(code === 200 && data?.mapinfo) },
  };
}

/**
 * The fixed width of `end` keeps the summary from moving when the spinner takes the chevron's
 * place.
 */
const styles = StyleSheet.create({
  notice: { flexGrow: 1 },
  title: {
    ...designTokens.COLUMN_VIEW_STYLE,
    minHeight: 56,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  titleText: { flexShrink: 1, fontSize: 20, lineHeight: 28, fontWeight: 'bold' },
  row: {
    paddingHorizontal: 16,
    paddingVertical: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  end: { width: 20, alignItems: 'center' },
});
