/*
 * Goes back and forth between two map screens and checks that each visit costs the same requests
 * and leaves the same number of canvases. A visit clears the request log, clicks, waits for the
 * next screen and then counts, so visits must run one after another. The first one is the measure
 * for the twenty that follow.
 */
import { launchMap } from './map';

const { app } = launchMap();

test('two map screens hand over ten times: each asks once a visit, and no canvas is left', async () => {
  const page = await app.open('/map-page');
  const messages: string[] = [];
  page.on('console', (message) => messages.push(message.text()));
  const { received } = app.simulators;

  const arrive = async (button: string) => {
    await page.getByText(button, { exact: true }).last().waitFor();
    await received.until(({ path }) => path === '/files/map/11.png');
    await page.getByText('Map loading').waitFor({ state: 'detached' });
  };
  /** Opens a screen; gives what it then holds and has asked for. */
  async function visit(open: string, next: string) {
    received.clear();
    await page.getByText(open, { exact: true }).last().click();
    await arrive(next);
    const paths = ['/map/shape', '/map/mapPoint', '/files/map/11.png'];
    return [
      await page.locator('canvas').count(),
      ...paths.map((path) => received.find(path).length),
    ];
  }
  await arrive('Edit');
  const first = await visit('Edit', 'Back');
  // Entry 0 is the number of canvases, which is compared between visits but not fixed here.
  expect(first.slice(1)).toEqual([1, 1, 1]);
  for (let i = 0; i < 10; i++) {
    expect(await visit('Back', 'Edit')).toEqual(first);
    expect(await visit('Edit', 'Back')).toEqual(first);
  }
  // Chromium logs "Too many active WebGL contexts" when canvases pile up in a page.
  expect(messages.filter((text) => text.includes('Too many'))).toEqual([]);
});
