/*
 * Opens the root path and waits until `root` holds some text.
 */
import { launchApp } from './launch';

const app = launchApp();

test('the app opens and shows its first screen', async () => {
  const page = await app.open('/');
  await page.waitForFunction(() => document.getElementById('root')?.textContent);
});
