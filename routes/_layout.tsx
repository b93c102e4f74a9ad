export { RootLayout as default } from '@/components/shell/RootLayout';

/** Screens that the app opens directly lie above the tabs. */
export const unstable_settings = { anchor: '(tabs)' };
