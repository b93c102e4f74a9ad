/** Where the robot is and who is signed in on it, in an app that starts on a phone with a past. */
async function start(
  meanwhile?: (setAddress: (ip: string) => void, setToken: (_: string) => void) => void,
  address: unknown = 'http://10.0.0.1:29876',
) {
  // Storage outlives a single test, so what an earlier one left in the session goes first; the
  // local keys used here are overwritten.
  sessionStorage.clear();
  localStorage.setItem('welcome_agreement_confirmed', '1');
  localStorage.setItem('locale-api-config-storage', JSON.stringify({ baseHttpUrl: address }));
  sessionStorage.setItem('locale-user-auth-storage', '{"token":"kept","account":"demo"}');
  let result: string[] = [];
  // A fresh module registry makes both stores anew, so they read the prepared storage as at a real
  // start. The requires have to stay inside the callback for that.
  await jest.isolateModulesAsync(async () => {
    const {
      useApiConfigStore: robot,
    }: typeof import('./api-config-store') = require('./api-config-store');
    const { useLocaleUserStore: user }: typeof import('./user-store') = require('./user-store');
    // Runs before the wait for hydration, so its values are set while the stored ones may still be
    // on their way.
    meanwhile?.(robot.getState().setBaseHttpUrl, user.getState().SET_TOKEN);
    while (!robot.getState().hasHydrated || !user.getState().hasHydrated) {
      await new Promise((next) => setTimeout(next));
    }
    result = [robot.getState().baseHttpUrl, user.getState().token, user.getState().account];
  });
  return result;
}

test('the app starts at the last robot, with its user', async () => {
  expect(await start()).toEqual(['http://10.0.0.1:29876', 'kept', 'demo']);
});

// The empty account matters: a new token must not be paired with the stored 'demo'. The bare
// address gains its scheme and port.
test('whoever is quicker than the storage is not taken back to them', async () => {
  const quick = await start((setAddress, setToken) => {
    setAddress('10.0.0.2');
    setToken('new');
  });
  expect(quick).toEqual(['http://10.0.0.2:29876', 'new', '']);
});

// The bad address is dropped on its own; the stored user still comes through.
test('an address that is no text is none', async () => {
  expect(await start(undefined, 42)).toEqual(['', 'kept', 'demo']);
});

test('a part that this phone has switched on can still be switched off', async () => {
  // Each call is an app start of its own. The pauses leave time for reading what is stored before
  // `use` and for writing before the next start.
  const begin = async (use: (parts: typeof import('./switched-parts')) => void) => {
    await jest.isolateModulesAsync(async () => {
      const parts: typeof import('./switched-parts') = require('./switched-parts');
      const robot: typeof import('./robot-store') = require('./robot-store');
      robot.useLocaleRobotStore.getState().updateRobotRealtime({ chassisStatus: {} });
      await new Promise((read) => setTimeout(read, 100));
      use(parts);
      await new Promise((written) => setTimeout(written, 100));
    });
  };
  const isOn: boolean[] = [];
  await begin(({ setPartOn }) => {
    setPartOn('pump', true);
    setPartOn('brush', true);
    setPartOn('brush', false);
  });
  await begin(({ isPartOn, wasSwitchedOn }) => {
    isOn.push(wasSwitchedOn('pump'), wasSwitchedOn('brush'), isPartOn('pump', false));
  });
  // The pump is remembered from the first start though it now reports off; the brush, switched off
  // again there, is not.
  expect(isOn).toEqual([true, false, false]);
});
