import {
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
} from 'expo-image-picker';
import type { LocalFile } from './file-part';
import { SavePermissionDeniedError } from './save-permission-denied';

/** The user cuts the square out himself. */
const square: ImagePickerOptions = {
  mediaTypes: ['images'],
  allowsEditing: true,
  aspect: [1, 1],
  quality: 0.8,
};

const picking = (launch: typeof launchCameraAsync) => async (): Promise<LocalFile | null> => {
  const { assets } = await launch(square);
  const uri = assets?.[0]?.uri;
  if (!uri) return null;
  const name = uri.slice(uri.lastIndexOf('/') + 1) || 'avatar.jpg';
  return { uri, name, type: name.endsWith('.png') ? 'image/png' : 'image/jpeg' };
};

/** A square picture that the user takes, or null; needs the camera's permission. */
export const takePicture = () =>
  picking(launchCameraAsync)().catch((error) => {
    // Older Android phones ask for their storage, too.
    const isRefused = error?.code === 'ERR_USER_REJECTED_PERMISSIONS';
    throw isRefused ? new SavePermissionDeniedError() : error;
  });

/** A square picture from the user's album, or null. */
export const choosePicture = picking(launchImageLibraryAsync);
