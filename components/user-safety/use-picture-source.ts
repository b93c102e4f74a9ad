/*
 * Gets a picture from the camera or the album and hands it to `onPicture`. Both ways run through
 * `take`, which waits until the sheets are gone and turns a failure into a toast. The camera first
 * needs its permission: the system is asked if it still can be, else the user is sent to the
 * settings. `wanted` remembers that trip, and the next return to the foreground goes on from
 * there.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { untilSheetsAreGone } from '@/components/widgets/SheetWindow';
import { logFailure } from '@/lib/log';
import { nextFrame } from '@/lib/next-frame';
import { useAppTranslation } from '@/locales';
import { openAppSettings } from '@/platform/app-settings';
import type { LocalFile } from '@/platform/file-part';
import { onForeground } from '@/platform/foreground';
import { choosePicture, takePicture } from '@/platform/picture-picker';
import { getCameraPermission, requestCameraPermission } from '@/platform/qr-camera';
import { SavePermissionDeniedError } from '@/platform/save-permission-denied';
import { confirmAppAlert } from '@/stores/feedback/alert';
import {
  hideAppPermissionPrompt,
  showAppPermissionPrompt,
} from '@/stores/feedback/permission-prompt';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';

/** Square pictures from the camera, with all that its permission takes, and from the album. */
export function usePictureSource(onPicture: (picture: LocalFile) => void) {
  const { t } = useAppTranslation();
  const reason = {
    title: t('t_common_permission_camera'),
    message: t('t_common_permission_message_camera'),
  };
  /** The user went to the system settings to allow the camera. */
  const wanted = useRef(false);

  const sendToSettings = async () => {
    if (!(await confirmAppAlert({ tone: 'feature', ...reason }))) return;
    // Set before the settings open, as the app may leave the foreground at once.
    wanted.current = true;
    await openAppSettings();
  };

  /** Shows why, while the system asks. */
  const ask = async () => {
    showAppPermissionPrompt(reason);
    // Gives the explanation a frame to be drawn before the system's question covers the screen.
    await nextFrame();
    try {
      return await requestCameraPermission();
    } finally {
      hideAppPermissionPrompt();
    }
  };

  const openCamera = async () => {
    let permission = await getCameraPermission();
    // The answer replaces `permission`, so a refusal for good leads on to the settings below
    // within the same press.
    if (!permission.granted && permission.canAskAgain) permission = await ask();
    if (permission.granted) return takePicture();
    if (!permission.canAskAgain) await sendToSettings();
    return null;
  };

  const take = async (open: () => Promise<LocalFile | null>) => {
    try {
      await untilSheetsAreGone();
      const picture = await open();
      // Null means that no picture was taken or chosen, which is no failure and gets no toast.
      if (picture) onPicture(picture);
    } catch (error) {
      logFailure('[profile-picture] no picture:', error);
      const isStorage = error instanceof SavePermissionDeniedError;
      showAppWarningToastV2(
        t(isStorage ? 't_storage_permission_denied' : 't_common_try_again_later'),
      );
    }
  };

  const resume = useEffectEvent(async () => {
    // Cleared first: a second return to the foreground must not open the camera again, and coming
    // back without the permission ends the wish.
    wanted.current = false;
    const permission = await getCameraPermission().catch((error) =>
      logFailure('[profile-picture] coming back from the settings:', error),
    );
    if (permission?.granted) await take(openCamera);
  });
  // Subscribes once. `resume` is an effect event, so it still uses the `onPicture` and texts of
  // the latest render.
  useEffect(
    () =>
      onForeground((inForeground) => {
        if (inForeground && wanted.current) resume();
      }),
    [],
  );

  return { fromCamera: () => take(openCamera), fromAlbum: () => take(choosePicture) };
}
