import * as SplashScreen from 'expo-splash-screen';

/** Keeps the splash screen up until `hideSplash`. Call it while the app loads. */
export const holdSplash = () => {
  SplashScreen.preventAutoHideAsync().catch(() => {});
};

export const hideSplash = () => SplashScreen.hide();

/** How long the welcome shows. */
export const welcomeMs = () => 1800;
