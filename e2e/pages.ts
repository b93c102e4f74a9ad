import type { Page } from 'playwright-core';

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
export const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

/** Shows that somebody is signed in and at home. */
export const tabs = (page: Page) => page.getByRole('tab', { name: 'Notification' });

/** Back leaves the app, for the empty page from which a run has opened it. */
export const expectNothingBehind = (page: Page) =>
  page.waitForFunction(() =>
    navigation.entries()[navigation.currentEntry!.index - 1]?.url?.endsWith('/no-such.file'),
  );
