import { applicationName } from 'expo-application';
import * as Notifications from 'expo-notifications';
import { Platform } from 'react-native';
import type { Permission } from './permission';

export interface LocalNotification {
  title: string;
  body: string;
  data?: Record<string, unknown>;
}

export interface TappedNotification {
  /** One tap may be reported both as the launching one and to the listener. */
  id: string;
  data?: Record<string, unknown>;
}

/** How a notification shows while the app is in the foreground. */
export interface ForegroundPresentation {
  shouldShowBanner: boolean;
  shouldShowList: boolean;
  shouldPlaySound: boolean;
  shouldSetBadge: boolean;
}

const CHANNEL = 'default';

/** Android asks for the permission, and shows banners, only once there is a channel for them. */
async function prepareChannel() {
  if (Platform.OS !== 'android') return;
  await Notifications.setNotificationChannelAsync(CHANNEL, {
    name: applicationName ?? CHANNEL,
    importance: Notifications.AndroidImportance.HIGH,
  });
}

export function setForegroundPresentation(presentation: ForegroundPresentation) {
  Notifications.setNotificationHandler({ handleNotification: async () => presentation });
}

export const getNotificationPermission = (): Promise<Permission> =>
  Notifications.getPermissionsAsync();

export async function requestNotificationPermission(): Promise<Permission> {
  await prepareChannel();
  return Notifications.requestPermissionsAsync();
}

export async function showNotification({ title, body, data }: LocalNotification): Promise<void> {
  await prepareChannel();
  await Notifications.scheduleNotificationAsync({
    content: { title, body, data },
    trigger: { channelId: CHANNEL },
  });
}

const tapped = ({ notification }: Notifications.NotificationResponse): TappedNotification => ({
  id: notification.request.identifier,
  data: notification.request.content.data,
});

/** The notification whose tap launched the app or last opened it. */
export function getLaunchingNotification(): TappedNotification | null {
  const response = Notifications.getLastNotificationResponse();
  return response ? tapped(response) : null;
}

export function onNotificationTap(listener: (notification: TappedNotification) => void) {
  const subscription = Notifications.addNotificationResponseReceivedListener((response) =>
    listener(tapped(response)),
  );
  return () => subscription.remove();
}
