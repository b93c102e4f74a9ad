import { type App, screenshot, startApp } from './app';

/**
 * The app for the tests of one file. Each begins with fresh servers and no open page, leaves its last
 * picture in .cache/screens, and fails when the app logged an error.
 */
export function launchApp() {
  const app = {} as App;
  beforeAll(async () => void Object.assign(app, await startApp()));
  afterEach(async () => {
    const name = expect.getState().currentTestName!;
    const [page] = app.pages().slice(-1);
    if (page) await screenshot(page, name);
    await app.closePages();
    app.simulators.reset();
    expect(app.errors.splice(0)).toEqual([]);
  });
  afterAll(() => app.stop());
  return app;
}
