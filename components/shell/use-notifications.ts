import { router, usePathname } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { CloudSocketEnvelope } from '@/api/realtime';
import { Realtime_WS } from '@/api/realtime';
import { logFailure } from '@/lib/log';
import {
  getLaunchingNotification,
  getNotificationPermission,
  onNotificationTap,
  requestNotificationPermission,
  showNotification,
  type TappedNotification,
} from '@/platform/notifications';
import { useAppStore, useUserStore } from '@/stores';
import type { AlarmOperation } from '@/stores/app-store';
import { isLocalMode } from './first-route';

/** Alarm and operation frames as notifications of the phone, and what a tap on one opens. */
export function useNotifications() {
  const path = usePathname();
  const isAtRobot = isLocalMode(path);
  /** On a robot's own network the server may be out of reach: the newest tap has to wait. */
  const waiting = useRef<TappedNotification>(null);

  const onTap = useEffectEvent((notification: TappedNotification) => {
    if (isAtRobot) waiting.current = notification;
    else openNotification(notification);
  });

  useEffect(() => {
    if (isAtRobot || !waiting.current) return;
    openNotification(waiting.current);
    waiting.current = null;
  }, [isAtRobot]);

  useEffect(() => {
    askPermissionOnce().catch((error) => logFailure('[notification]', error));
    const launching = getLaunchingNotification();
    if (launching) onTap(launching);
    const stopTaps = onNotificationTap((notification) => onTap(notification));
    const stopFrames = Realtime_WS.on('notification', notify);
    return () => {
      stopTaps();
      stopFrames();
    };
  }, []);
}

// Both outlive the screens: the app's process may start them anew.
let permissionAsked = false;
let lastOpened = '';

async function askPermissionOnce() {
  if (permissionAsked) return;
  permissionAsked = true;
  const { granted, canAskAgain } = await getNotificationPermission();
  if (!granted && canAskAgain) await requestNotificationPermission();
}

const notify = (frame: CloudSocketEnvelope) =>
  showNotification({
    title: String(frame.title ?? ''),
    body: frame.msg ?? '',
    data: { ...frame, openid: currentOpenid() },
  }).catch((error) => logFailure('[notification]', error));

const currentOpenid = () => useUserStore.getState().getOpenidAndToken().openid;

/**
 * The tap that launched the app may be reported twice. A notice outlives the session that it came in:
 * its robot is no business of the next user.
 */
function openNotification({ id, data }: TappedNotification) {
  if (!data || id === lastOpened || !useUserStore.getState().token) return;
  if (data.openid !== currentOpenid()) return;
  lastOpened = id;
  useAppStore.getState().setAlarmOperation(alarmOperationOf(data));
  // The list that is in front takes the new robot.
  router.navigate('/alarm-operation-list');
}

const alarmOperationOf = (data: Record<string, unknown>) =>
  ({
    ...data,
    device: { id: data.robotId, name: data.SN },
    type: data.category,
  }) as AlarmOperation;
