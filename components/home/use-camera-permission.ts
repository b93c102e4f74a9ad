/*
 * Follows the camera permission while `watching`, and offers a function that asks for it.
 */
import { useEffect, useState } from 'react';
import { logFailure } from '@/lib/log';
import { openAppSettings } from '@/platform/app-settings';
import { onForeground } from '@/platform/foreground';
import type { Permission } from '@/platform/permission';
import { getCameraPermission, requestCameraPermission } from '@/platform/qr-camera';

/** Null until it is known. The user may grant it in the system settings, too, and come back. */
export function useCameraPermission(watching: boolean) {
  const [permission, setPermission] = useState<Permission | null>(null);
  const granted = !!permission?.granted;

  // Reads at once and again whenever the app returns to the foreground. Once granted, the effect
  // runs anew and stops listening.
  useEffect(() => {
    if (!watching || granted) return;
    // A failed reading leaves the last known permission in place.
    const read = () => getCameraPermission().then(setPermission, () => {});
    read();
    return onForeground((inForeground) => {
      if (inForeground) read();
    });
  }, [watching, granted]);

  const ask = async () => {
    try {
      // When the system will not ask again, or nothing is known yet, the settings are opened
      // instead.
      if (permission?.canAskAgain) setPermission(await requestCameraPermission());
      else await openAppSettings();
    } catch (error) {
      logFailure('[qr-scan] asking for the camera failed:', error);
    }
  };
  return [permission, ask] as const;
}
