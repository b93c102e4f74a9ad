/*
 * Drives the password, prompt and reset pages of the opened app against simulators, checking both
 * what the user sees and what the simulated world holds or has received. A test opens a page by
 * its route, arranges a failing or altered answer where it needs one, presses by label and waits
 * for text. An arranged answer has to be in place before the press whose request is to meet it.
 * The document picker is a mock, so a test decides which file was picked, if any. The tables at
 * the end repeat one check over several pages.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { fill, openApp, press } from '@/jest/open-app';
import { launchSimulators } from '@/simulator/in-test';
import { DELIVERED, passwordsOf } from '@/simulator/world/passwords';
import { useRobotStore } from '@/stores';

/**
 * Jest lifts the mock below above the imports and lets its factory name outer variables only if
 * they begin with "mock". The arrow function in it looks this one up at the time of a call, when
 * it has its value.
 */
const mockPick = jest.fn();
jest.mock('@/platform/document-picker', () => ({
  pickDocument: (types: string[]) => mockPick(types),
}));

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

/**
 * Waits for the robot's record as well, since a test may read the robot's id from the store right
 * after this.
 */
async function open(page: string) {
  await openApp(sim, `/highSetting-content/${page}`, { account: 'demo' });
  await waitFor(() => expect(useRobotStore.getState().robotInfo).toBeTruthy());
}
const isGone = (text: string) => waitFor(() => expect(screen.queryAllByText(text).length).toBe(0));

test('a password shows as the robot has it: a refused one never, an accepted one at once', async () => {
  await open('devicePassword');
  const id = useRobotStore.getState().robotInfo?.id ?? '';
  const { screenLockPassword: former, securePassword } = passwordsOf(sim.world, id);
  await screen.findByText('****');
  // Asked only once the mask is drawn: on a page still loading, the absence of the password would
  // prove nothing.
  expect(screen.queryAllByText(former).length).toBe(0);
  await press('Show password Login password', 'switch');
  await screen.findByText(former);

  const change = async (text: string) => {
    await press('More Login password');
    await press('Change Password');
    expect(await screen.findByRole('button', { name: 'Confirm' })).toBeDisabled();
    await fill('Login password', text);
    await press('Confirm');
  };
  // A refusal: the former password is still the valid one, so it has to be on the page after the
  // message.
  sim.answer({ path: '/robot/secureConfig', method: 'POST', code: 400, message: 'No', times: 1 });
  await change('5678');
  await screen.findByText('No');
  await screen.findByText(former);
  // Here the change is sent but its answer is lost. The page can't tell from that whether it took
  // effect, yet 5555 has to appear once the message is confirmed.
  sim.answer({ path: '/robot/secureConfig', method: 'POST', drop: 'answer', times: 1 });
  await change('5555');
  await screen.findByText(/^Network connection/);
  await press('Confirm');
  await screen.findByText('5555');
  // Now the reading fails as well as the answer to the change. Neither 5555 nor 6666 is certain
  // then, so the page may not go on showing 5555.
  sim.answer({ path: '/robot/secureConfig', method: 'GET', status: 500, times: 1 });
  sim.answer({ path: '/robot/secureConfig', method: 'POST', drop: 'answer', times: 1 });
  await change('6666');
  await screen.findByText(/^Network connection/);
  await press('Confirm');
  const menu = screen.getByRole('button', { name: 'More Login password' });
  // The menu is enabled again when the change is over; looking for 5555 earlier could catch a
  // state in between.
  await waitFor(() => expect(menu).toBeEnabled());
  expect(screen.queryByText('5555')).toBeNull();
  // The leading zeros have to survive: handled as a number, 0031 would turn into 31.
  await change('0031');
  await screen.findByText('0031');
  expect(passwordsOf(sim.world, id).screenLockPassword).toBe('0031');

  // Whatever the server then tells, the former one no longer opens the robot.
  const reset = async (answer: object) => {
    await press('More Login password');
    await press('Reset');
    // Arranged just before the confirmation, so that no earlier request uses up the single answer.
    sim.answer({ path: '/robot/secureConfig', times: 1, ...answer });
    await press('Confirm');
  };
  await reset({ status: 500 });
  await isGone('0031');
  // The world has the delivered password although a request got status 500, so the reset itself
  // went through and the failure met the reading after it.
  expect(passwordsOf(sim.world, id)).toEqual({ ...DELIVERED, securePassword });
  await screen.findByText('Load failed');
  await reset({});
  await screen.findByText(DELIVERED.screenLockPassword);
  // A good answer that lacks the login password: the page must drop the one it showed, not keep
  // it.
  await reset({ code: 200, data: { securePassword: '' } });
  await isGone(DELIVERED.screenLockPassword);

  sim.reset('r9arov');
  await open('devicePassword');
  await screen.findByText('System password');
  expect(screen.queryAllByText('Login password')).toEqual([]);
});

test('prompts of the chosen language are replaced one by one, or by an archive', async () => {
  const wav = { uri: 'data:audio/wav;base64,AAEC', name: 'start.wav', type: 'audio/wav' };
  const zip = { uri: 'data:application/zip;base64,AA', name: 'all.zip', type: 'application/zip' };
  await open('audioManagement');
  await press('English');
  await press('繁體中文');
  await isGone('English');
  await screen.findByText('start.wav');
  const sent = () =>
    sim.received
      .find('/audio/update')
      .map(({ form, files }) => [form.audioLanguage, files[0]?.name, files[0]?.type]);

  // The first pick yields no file, the second the recording. Two rounds of the loop below must
  // therefore lead to a single upload.
  mockPick.mockResolvedValueOnce(null).mockResolvedValueOnce(wav);
  for (const _ of 'ab') {
    await press('Upload start.wav');
    await press('Upload');
  }
  await waitFor(() => expect(sent()).toEqual([['zh_HK', 'start.wav', 'audio/wav']]));
  mockPick.mockRejectedValueOnce(new Error('The phone has no such file'));
  await press('Upload start.wav');
  await press('Upload');
  await screen.findByText(/again later/);

  await press('More');
  await press('Replace');
  // Stays in force for further picks, as the archive is sent twice: the first upload is refused
  // with code 400, the second accepted.
  mockPick.mockResolvedValue(zip);
  sim.answer({ path: '/audio/update', code: 400, message: 'No', times: 1 });
  await press('Upload');
  await screen.findByText('No');
  await press('Upload');
  await isGone('Download template');
  // The first entry is the recording from before. Both archive uploads follow it, since the
  // simulator lists the refused request too.
  expect(sent().slice(1)).toEqual([zip, zip].map(({ name, type }) => ['zh_HK', name, type]));

  // Without this, the zero expected after the reset could have been there from the start.
  expect(sim.world.ownPrompts.size).toBeGreaterThan(0);
  await press('More');
  await press('reset');
  await press('Confirm');
  await waitFor(() => expect(sim.world.ownPrompts.size).toBe(0));
});

test.each([
  ['electric', ['reset']],
  ['devicePassword', ['More Login password', 'Reset', 'Confirm']],
  ['audioManagement', ['More', 'reset', 'Confirm']],
])('%s: a reset says that it worked', async (page, presses) => {
  await open(page);
  for (const name of presses) await press(name);
  await screen.findByText('Success');
});

test.each([
  ['devicePassword', ['More Login password', 'Reset'], '/robot/secureConfig/screen/reset'],
  ['suctionGear?type=2', ['reset'], '/device/cleanmode/recovery'],
  ['audioManagement', ['More', 'reset'], '/audio/recoverAll'],
  ['audioManagement', ['Upload start.wav'], '/audio/update'],
])('%s: what %j asked is not done once a colleague has the robot', async (page, presses, path) => {
  sim.world.live = false;
  mockPick.mockResolvedValue({ uri: 'data:audio/wav;base64,AAEC', name: 'a.wav' });
  await open(page);
  for (const name of presses) await press(name);
  // The button is found while the robot is still the user's and pressed after it is lost, as when
  // a colleague takes over with the dialog open.
  const agree = await screen.findByRole('button', { name: /^(Confirm|Upload)$/ });
  useRobotStore.getState().loseRobot();
  fireEvent.press(agree);
  await screen.findByText('Not done: you no longer use that device.');
  // The message alone would not do: the request must not have gone out at all.
  expect(sim.received.find(path)).toEqual([]);
});
