import { router } from 'expo-router';
import { useEffect } from 'react';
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

/** Alarm and operation frames as notifications of the phone, and what a tap on one opens. */
export function useNotifications() {
  useEffect(() => {
    askPermissionOnce().catch((error) => logFailure('[notification]', error));
    const launching = getLaunchingNotification();
    if (launching) openNotification(launching);
    const stopTaps = onNotificationTap(openNotification);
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
    data: frame,
  }).catch((error) => logFailure('[notification]', error));

/** The tap that launched the app may be reported twice. */
function openNotification({ id, data }: TappedNotification) {
  if (!data || id === lastOpened || !useUserStore.getState().token) return;
  lastOpened = id;
  useAppStore.getState().setAlarmOperation(alarmOperationOf(data));
  router.push('/alarm-operation-list');
}

const alarmOperationOf = (data: Record<string, unknown>) =>
  ({
    ...data,
    device: { id: data.robotId, name: data.SN },
    type: data.category,
  }) as AlarmOperation;
