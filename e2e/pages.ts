import type { Page } from 'playwright-core';

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
export const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

/** Shows that somebody is signed in and at home. */
export const tabs = (page: Page) => page.getByRole('tab', { name: 'Notification' });

/** Back would leave the app, for the page from which a run has opened it. */
export async function expectNothingBehind(page: Page) {
  const behind = () => navigation.entries()[navigation.currentEntry!.index - 1]?.url;
  expect(await page.evaluate(behind)).toMatch(/no-such\.file$/);
}
