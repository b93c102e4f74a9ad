import { ScreenFailed } from '@/components/shell/ScreenFailed';

export { RootLayout as default } from '@/components/shell/RootLayout';

export const unstable_settings = {
  /** Screens that the app opens directly lie above the tabs. */
  anchor: '(tabs)',
  /** An error while drawing costs one screen, not the app. */
  screenErrorBoundary: ScreenFailed,
};
