import { Linking } from 'react-native';
import { onForeground } from './foreground';

/** The app's own page in the system settings, where the user grants what was refused for good. */
export const openAppSettings = (): Promise<void> => Linking.openSettings();

/** Ends when the user comes back from there. */
export async function visitAppSettings(): Promise<void> {
  let stop = () => {};
  const back = new Promise<void>((end) => {
    stop = onForeground((isBack) => isBack && end());
  });
  try {
    await openAppSettings();
    await back;
  } finally {
    stop();
  }
}
