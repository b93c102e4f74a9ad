/*
 * Switches the robot's WLAN, its host Wi-Fi where that is offered, and joins the robot to a
 * network picked from a list. NetworkSection owns the status and all writes; NetworkSheet shows
 * the networks found and opens JoinSheet over itself for the password. A join travels upwards from
 * JoinSheet through NetworkSheet to the section, and whether it was accepted travels back down and
 * decides if the password sheet closes. The status is read again after an accepted WLAN change or
 * join and when the list is closed, while the list is read on opening and when the connection
 * changes.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Fragment, useEffect, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import {
  connectWifi,
  getNetworkList,
  isConnected,
  switchWifi,
  type WifiNetwork,
} from '@/api-locale/network';
import { robotPort } from '@/api-locale/params';
import { FormButton } from '@/components/form/FormButton';
import { PasswordInput } from '@/components/form/PasswordInput';
import { listOf } from '@/components/page/answers';
import { IconButton } from '@/components/page/IconButton';
import { useOpeningState } from '@/components/pickers/use-opening-state';
import {
  SectionTitle,
  SettingDisclosureRow,
  SettingDivider,
  SettingGroup,
  SettingLoadingView,
  SettingToggleRow,
  SettingUnreadRow,
} from '@/components/robot-settings/rows';
import { type Endings, robotEndings, useChanges } from '@/components/robot-settings/use-changes';
import { useRead } from '@/components/robot-settings/use-read';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { ListRow } from '@/components/widgets/ListRow';
import { SheetHead } from '@/components/widgets/SheetHead';
import { SheetRows } from '@/components/widgets/SheetRows';
import { WifiSignalIcon } from '@/components/widgets/SignalStrengthIcon';
import { ROBOT_MODULE_TYPES } from '@/config/robot-states';
import type { Order } from '@/lib/order';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import type { SectionProps } from './use-section';
import { hasHostWifi, useWlan, useWlanConnection } from './use-wlan';

/** The status is read after a change, which the user takes for a part of it. */
const tellWrite: Endings = (error) => robotEndings(error, 'write');

const SAVED = { tone: 'success', text: 't_save_success' } as const;
/** As long as any network may ask for. */
const PASSWORD_LENGTH = 63;

/** The robot's own way into a Wi-Fi network. */
export function NetworkSection({ showTitle = true }: SectionProps) {
  const { t } = useAppTranslation();
  // The function itself is passed, so React calls it once on mount and the answer stays fixed
  // while the section is mounted. It decides both what useWlan is asked for and whether the second
  // switch is drawn.
  const [offersHostWifi] = useState(hasHostWifi);
  const { status, hostWifi, isLoading } = useWlan(offersHostWifi);
  const { change, isPending } = useChanges('locale');
  // Any one of the three changes locks both switches, as each of them may alter the connection
  // that the others depend on.
  const isBusy = ['wlan', 'host', 'join'].some(isPending);
  const [choosing, setChoosing] = useState(false);

  // Shows the accepted state at once and then reads what has really come of it. A refused change
  // returns early and leaves the status as it was held.
  const turnWlan = async (isOn: boolean) => {
    const send = (order: Order) => switchWifi({ wifiStaConnection: isOn ? 1 : 0 }, order);
    if (!(await change('wlan', send, SAVED, status.readAgain))) return;
    // Switching off also clears the name; otherwise the network left behind would show up again on
    // switching on, until the read has ended.
    status.put(isOn ? { isOn } : { isOn, name: '' });
    status.read(tellWrite);
  };
  const turnHostWifi = async (hostWifiEnabled: boolean) => {
    const send = (order: Order) =>
      robotPort.write(ROBOT_MODULE_TYPES.SECURE_CONFIG, { hostWifiEnabled }, order);
    // Put only after acceptance, so the switch doesn't move to a state that the robot has refused.
    // No further read follows here, unlike after a WLAN change.
    if (await change('host', send, SAVED, hostWifi.readAgain)) hostWifi.put({ hostWifiEnabled });
  };
  const join = async (network: WifiNetwork, wifiPassword: string) => {
    const [wifiName, mac] = [wordsOf(network.wifiName), wordsOf(network.mac)];
    // A channel that is missing or not a number becomes 0: '11' gives 11, while undefined gives
    // NaN and then 0.
    const channel = Number(network.channel) || 0;
    const send = (order: Order) => connectWifi({ wifiName, wifiPassword, channel, mac }, order);
    const isAccepted = await change('join', send, SAVED, status.read);
    // Not awaited: the password sheet waits for the returned value and can close as soon as the
    // robot has agreed, without waiting for the status.
    if (isAccepted) status.read(tellWrite);
    return isAccepted;
  };

  return (
    <>
      {showTitle && <SectionTitle title={t('t_network_set')} />}
      <SettingGroup>
        {isLoading ? (
          <SettingLoadingView text={t('t_loading')} />
        ) : (
          <>
            {status.isRead ? (
              <SettingToggleRow
                title="WLAN"
                value={status.data.isOn}
                pending={isPending('wlan')}
                disabled={isBusy}
                onChange={turnWlan}
              />
            ) : (
              <SettingUnreadRow title="WLAN" busy={status.isReading} onRead={status.read} />
            )}
            {status.isRead && status.data.isOn && (
              <>
                <SettingDivider />
                <SettingDisclosureRow
                  title={t('t_connect_wifi')}
                  value={status.data.name || '-'}
                  onPress={() => setChoosing(true)}
                />
              </>
            )}
            {offersHostWifi && (
              <>
                <SettingDivider />
                {hostWifi.isRead ? (
                  <SettingToggleRow
                    title={t('t_advanced_setting_host_wifi_mode')}
                    value={hostWifi.data.hostWifiEnabled}
                    pending={isPending('host')}
                    disabled={isBusy}
                    onChange={turnHostWifi}
                  />
                ) : (
                  <SettingUnreadRow
                    title={t('t_advanced_setting_host_wifi_mode')}
                    busy={hostWifi.isReading}
                    onRead={hostWifi.read}
                  />
                )}
              </>
            )}
          </>
        )}
      </SettingGroup>
      <NetworkSheet
        visible={choosing}
        isJoining={isPending('join')}
        onJoin={join}
        onClose={() => {
          setChoosing(false);
          // The robot may have moved to another network while the list was open, so the row behind
          // it is brought up to date.
          status.read();
        }}
      />
    </>
  );
}

interface NetworkSheetProps {
  /**
   * Turning this on starts the reading of the list; while it is false, useNetworks starts no read
   * by itself.
   */
  visible: boolean;
  /** The robot can be told of one network at a time. */
  isJoining: boolean;
  /** Whether the robot agreed. */
  onJoin: (network: WifiNetwork, password: string) => Promise<boolean>;
  onClose: () => void;
}

/** The networks that the robot sees, and over them the one that it is to join. */
function NetworkSheet({ visible, isJoining, onJoin, onClose }: NetworkSheetProps) {
  const { t } = useAppTranslation();
  const { networks, isLoading, read, refresh } = useNetworks(visible);
  // The network and the visibility are held apart. Closing clears only the flag, so JoinSheet
  // keeps the name in its title instead of falling back to the general one while it goes away.
  const [chosen, setChosen] = useState<{ network?: WifiNetwork; visible: boolean }>({
    visible: false,
  });
  const close = () => setChosen(({ network }) => ({ network, visible: false }));

  // Closes the password sheet after an accepted join. A refusal leaves it open with what was
  // typed, for another try.
  const join = async (password: string) => {
    // Held for the comparison at the end. If the user starts joining A, then closes it and opens
    // B, the late answer for A finds B in the state and leaves that sheet open.
    const { network } = chosen;
    if (!network) return;
    // The robot is already in this network, so nothing is sent and the sheet just closes.
    if (!isConnected(network)) {
      if (!(await onJoin(network, password))) return;
      read();
    }
    // Another one may have been opened since.
    setChosen((held) => (held.network === network ? { network, visible: false } : held));
  };

  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      header={
        <>
          <SheetHead
            title="WiFi"
            onClose={onClose}
            right={
              <IconButton
                icon="refresh"
                label={t('t_advanced_setting_refresh')}
                onPress={refresh}
              />
            }
          />
          <ThemedText isFramed style={styles.hint}>
            {t('t_connect_tip')}
          </ThemedText>
        </>
      }
    >
      {isLoading ? (
        <SettingLoadingView text={t('t_loading')} />
      ) : (
        <SheetRows count={networks.length} most={6.5} rowHeight={61}>
          {networks.length === 0 && (
            <ThemedText style={styles.nothing}>{t('t_no_data')}</ThemedText>
          )}
          {networks.map((network, index) => (
            <Fragment key={network.mac || index}>
              {index > 0 && <SettingDivider />}
              <NetworkRow {...network} onPress={() => setChosen({ network, visible: true })} />
            </Fragment>
          ))}
        </SheetRows>
      )}
      <JoinSheet
        visible={chosen.visible}
        network={chosen.network ?? {}}
        isJoining={isJoining}
        onClose={close}
        onJoin={join}
      />
    </BottomSheetModal>
  );
}

/**
 * Taking onPress out leaves exactly the network's own fields in the rest object, which is what
 * isConnected gets to judge.
 */
const NetworkRow = ({ onPress, ...network }: WifiNetwork & { onPress: () => void }) => (
  <ListRow
    label={network.wifiName || '--'}
    onPress={onPress}
    role={{ 'aria-selected': isConnected(network) }}
    right={
      <>
        {isConnected(network) && (
          <Ionicons name="checkmark-circle" size={20} color={designTokens.TEXT_COLOR_SUCCESS} />
        )}
        {/* A missing strength is none, not the best. */}
        <WifiSignalIcon intensity={network.intensity === '' ? undefined : network.intensity} />
      </>
    }
  />
);

interface JoinSheetProps extends Pick<NetworkSheetProps, 'visible' | 'isJoining'> {
  /**
   * An empty object until a first network has been chosen, so its fields have to be read as
   * optional.
   */
  network: WifiNetwork;
  onClose: () => void;
  /** The button is busy until this has ended. */
  onJoin: (password: string) => Promise<unknown>;
}

function JoinSheet({ visible, network, isJoining, onClose, onJoin }: JoinSheetProps) {
  const { t } = useAppTranslation();
  const stored = wordsOf(network.wifiPassword);
  // Undefined means untouched, which is not the same as emptied. Joining sends the stored password
  // in the first case and '' in the second, because ?? lets an empty string through; with || a
  // cleared field would send the stored password again.
  const [typed, setTyped] = useOpeningState<string | undefined>(visible, () => undefined);
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      header={<SheetHead title={network.wifiName || t('t_connect_wifi')} onClose={onClose} />}
    >
      <ScrollView
        keyboardShouldPersistTaps="handled"
        alwaysBounceVertical={false}
        contentContainerStyle={styles.join}
      >
        <PasswordInput
          keyboardType="foreign-password"
          boxed
          value={typed}
          isStored={stored !== ''}
          onChangeText={setTyped}
          maxLength={PASSWORD_LENGTH}
        />
        <FormButton
          title={t('t_join')}
          disabled={isJoining}
          onPress={() => onJoin(typed ?? stored)}
        />
      </ScrollView>
    </BottomSheetModal>
  );
}

/** What the robot sees while the sheet is open, and once it has moved to another network. */
function useNetworks(visible: boolean) {
  const { data, isRead, isReading, read } = useRead<WifiNetwork[]>(
    [],
    (signal) => listOf(getNetworkList({ signal })),
    robotEndings,
  );
  const connection = useWlanConnection();
  // biome-ignore lint/correctness/useExhaustiveDependencies: anew for each opening and connection
  useEffect(() => {
    // Closing the sheet runs the effect as well, but reads nothing. A new connection while it is
    // open reads again, since the mark on the connected network has to move.
    if (visible) read();
  }, [visible, connection]);

  const [isRefreshing, setRefreshing] = useState(false);
  // Setting state while rendering is allowed here because the condition turns false with it, so
  // React renders once more and stops. It relies on isReading being true in the render that
  // follows refresh; if it came later, the flag would be dropped at once and the old list would
  // stay on display.
  if (isRefreshing && !isReading) setRefreshing(false);
  const refresh = () => {
    setRefreshing(true);
    read();
  };
  return {
    networks: data,
    /** A list that is there stays meanwhile, unless the user asks for a new one. */
    isLoading: isRefreshing || isRead === undefined || (isReading && data.length === 0),
    read,
    refresh,
  };
}

const styles = StyleSheet.create({
  hint: { ...designTokens.CAPTION_TEXT_STYLE, paddingVertical: 8, textAlign: 'center' },
  nothing: { ...designTokens.HELPER_TEXT_STYLE, paddingVertical: 40, textAlign: 'center' },
  join: { paddingTop: 12, gap: 20 },
});
