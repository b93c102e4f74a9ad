import { Linking } from 'react-native';

/** The app's own page in the system settings, where the user grants what was refused for good. */
export const openAppSettings = (): Promise<void> => Linking.openSettings();
