import type { Page } from 'playwright-core';

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
export const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

/** Shows that somebody is signed in and at home. */
export const tabs = (page: Page) => page.getByRole('tab', { name: 'Notification' });

/** Back from the only screen leaves the app. */
export async function expectNothingBehind(page: Page) {
  await page.route('**/no-such.file', (route) => route.fulfill({ body: 'Outside' }));
  await page.goBack();
  expect(await page.locator('#root').count()).toBe(0);
}
