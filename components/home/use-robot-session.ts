import { useNavigation } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Realtime_WS } from '@/api-locale/realtime';
import { endsSession, type LocalApiResponse } from '@/api-locale/request';
import { getHWConf, getRobotInfo } from '@/api-locale/robot';
import { Refusal, reasonOf } from '@/components/page/answers';
import { UNKNOWN } from '@/lib/client';
import {
  useApiConfigStore,
  useLocaleRobotStore,
  useLocaleUserStore,
  useTaskStatusStorage,
} from '@/stores/locale';
import { normalizeDeviceHost } from '@/stores/locale/api-config-store';
import { saveLocaleCredentials } from '@/stores/locale/credentials';
import {
  connectToRobotWifi,
  findRobotAfterJoining,
  waitForRobotWifiConnection,
} from '@/stores/locale/discovery';
import { takeHardware, takeRobotInfo } from '@/stores/locale/session';
import { touchRobotUsageRecord } from '@/stores/locale/usage-records';
import { findRobot } from './find-robot';
import { enterLocalMode } from './local-mode';
import type { ConnectRobot } from './use-robot-scan';
import { watchReach } from './watch-reach';

/** What the user has dismissed opens by itself only once something new has begun. */
type Drawer = 'closed' | 'open' | 'dismissed';

const mayOpen = (drawer: Drawer): Drawer => (drawer === 'dismissed' ? 'closed' : drawer);
const offered = (drawer: Drawer): Drawer => (drawer === 'dismissed' ? drawer : 'open');

/** Whether the steps of a start still count: the screen is there and nothing newer has begun. */
type IsHeld = () => boolean;

/** Throws when the steps behind the request must not be taken. */
async function answerOf<T>(
  request: Promise<LocalApiResponse<T>>,
  isHeld: IsHeld,
  isKnownToAll = true,
): Promise<T> {
  const answer = await request;
  const isSignedOut = endsSession(answer.code) || !useLocaleUserStore.getState().token;
  const isStarting = isKnownToAll && answer.code === UNKNOWN;
  if (isSignedOut || isStarting || !isHeld()) throw new Refusal(answer);
  return answer.data;
}

/** Any other refusal is told by the client, and leaves fields empty. */
async function loadRobot(isHeld: IsHeld) {
  const hardware = await answerOf(getHWConf(), isHeld, false);
  takeRobotInfo(await answerOf(getRobotInfo(), isHeld));
  takeHardware(hardware);
  touchRobotUsageRecord(useLocaleRobotStore.getState().baseInfo.robotBatch);
}

/** Finds a robot, signs in on it, loads it and follows what it reports, as long as the home exists. */
export function useRobotSession() {
  const isUserRead = useLocaleUserStore(({ hasHydrated }) => hasHydrated);
  const isAddressRead = useApiConfigStore(({ hasHydrated }) => hasHydrated);
  const signedIn = useLocaleUserStore(({ token }) => token !== '');
  const currentIp = useApiConfigStore(({ baseHttpUrl }) => normalizeDeviceHost(baseHttpUrl));
  const socketAddress = useApiConfigStore(({ baseWebsocketUrl }) => baseWebsocketUrl);

  const [loading, setLoading] = useState(true);
  /** A robot was loaded; it shows as long as the user is signed in on it. */
  const [loaded, setLoaded] = useState(false);
  const [reason, setReason] = useState('');
  const [signingIn, setSigningIn] = useState(false);
  const [drawer, setDrawer] = useState<Drawer>('closed');
  const running = useRef<object>(null);
  const navigation = useNavigation();

  /** The last one asked for wins. */
  async function run(steps: (isHeld: IsHeld) => Promise<boolean>): Promise<boolean> {
    const own = {};
    running.current = own;
    const isHeld = () => running.current === own;
    setDrawer(mayOpen);
    setLoading(true);
    setReason('');
    try {
      return await steps(isHeld);
    } catch (error) {
      if (isHeld()) {
        setLoaded(false);
        setReason(reasonOf(error));
        setDrawer(offered);
      }
      return false;
    } finally {
      if (isHeld()) {
        running.current = null;
        setLoading(false);
      }
    }
  }

  async function reload(mayAskForWifi: boolean) {
    if (running.current) return;
    await run(async (isHeld) => {
      await findRobot('', { mayAskForWifi, isHeld });
      if (!isHeld()) return false;
      if (!useLocaleUserStore.getState().token) {
        setDrawer(offered);
        return false;
      }
      await loadRobot(isHeld);
      setLoaded(true);
      return true;
    });
  }

  async function signIn(account: string, password: string, ip = currentIp) {
    const former = useLocaleUserStore.getState().token;
    const { baseHttpUrl, setBaseHttpUrl } = useApiConfigStore.getState();
    setSigningIn(true);
    const done = await run(async (isHeld) => {
      await findRobot(ip, { mayAskForWifi: true, isHeld });
      const accepted = await useLocaleUserStore.getState().login({ account, password });
      if (!isHeld()) return false;
      if (!accepted) {
        const { token } = useLocaleUserStore.getState();
        if (token !== former) setLoaded(false);
        // The robot that the user is signed in on goes on.
        else if (token) setBaseHttpUrl(baseHttpUrl);
        setDrawer(offered);
        return false;
      }
      saveLocaleCredentials({ account, password });
      await loadRobot(isHeld);
      setLoaded(true);
      setDrawer('closed');
      return true;
    });
    setSigningIn(false);
    return done;
  }

  const connectByQrCode: ConnectRobot = async (serial, { onStageChange, signal }) => {
    onStageChange('connecting_wifi');
    if (!(await connectToRobotWifi(serial, signal))) return false;
    if (!(await waitForRobotWifiConnection(serial, { signal }))) return false;
    onStageChange('initializing_robot');
    const robotIp = await findRobotAfterJoining(signal);
    if (!robotIp || signal.aborted) return false;
    const { robotBatch } = useLocaleRobotStore.getState().baseInfo;
    if (serial.trim().toUpperCase() !== robotBatch.toUpperCase()) {
      await useLocaleUserStore.getState().clearAuth();
    }
    useApiConfigStore.getState().setBaseHttpUrl(robotIp);
    return true;
  };

  useEffect(() => {
    const leave = enterLocalMode();
    return () => {
      running.current = null;
      leave();
    };
  }, []);

  useEffect(watchReach, []);

  // Also when the robot ends the sign-in.
  useEffect(() => {
    if (!isUserRead) return;
    setDrawer(signedIn ? mayOpen : 'open');
    if (!signedIn) setLoaded(false);
  }, [isUserRead, signedIn]);

  const start = useEffectEvent(() => reload(false));
  useEffect(() => {
    if (isUserRead && isAddressRead) start();
  }, [isUserRead, isAddressRead]);

  /**
   * On their own networks all robots have the same address: after a loss another one may answer. And no
   * robot reports by itself that it goes on on another map.
   */
  const meetAgain = useEffectEvent(async (isHeld: IsHeld) => {
    const before = useLocaleRobotStore.getState().baseInfo;
    const { code, data } = await getRobotInfo({ showBusinessError: false, noNetworkAlert: true });
    const { robotBatch, robotMapId } = useLocaleRobotStore.getState().baseInfo;
    if (code !== 200 || !isHeld()) return;
    const serial = data?.robotBatch ?? '';
    if (serial && robotBatch && serial !== robotBatch && !navigation.isFocused()) {
      // Whatever lies above is about the former one, and would set or start this one.
      useLocaleUserStore.getState().clearAuth();
      Realtime_WS.emit('logout');
    } else if (serial !== robotBatch) await reload(false);
    // Else the user has chosen a map meanwhile.
    else if (robotMapId === before.robotMapId) takeRobotInfo(data);
  });

  const isShown = signedIn && loaded;
  const isLive = isShown && !loading;
  useEffect(() => {
    if (!isLive) return;
    let left = false;
    const meet = () => void meetAgain(() => !left).catch(() => {});
    const stops = [
      Realtime_WS.on('open', meet),
      navigation.addListener('focus', meet),
      // A queue may lead over several floors.
      useTaskStatusStorage.subscribe(({ realtime }, before) => {
        if (realtime.planId !== before.realtime.planId) meet();
      }),
      // After its last plan it may take a lift to its charging point, where it finds its place anew.
      useLocaleRobotStore.subscribe(({ realtime: now }, { realtime: before }) => {
        if (now.robotState !== before.robotState || now.localization !== before.localization)
          meet();
      }),
    ];
    Realtime_WS.connect(socketAddress);
    return () => {
      left = true;
      for (const stop of stops) stop();
      Realtime_WS.disconnect();
    };
  }, [isLive, socketAddress, navigation]);

  return {
    isShown,
    loading,
    /** Why the last attempt failed, or "". */
    reason: signedIn ? reason : '',
    signingIn,
    currentIp,
    isDrawerOpen: drawer === 'open',
    openDrawer: () => setDrawer('open'),
    dismissDrawer: () => setDrawer('dismissed'),
    reload,
    signIn,
    connectByQrCode,
  };
}
