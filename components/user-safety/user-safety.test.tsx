/*
 * Runs the pages for address, password, picture and nickname in the whole app against a simulated
 * server. The tests tell the simulator to delay, refuse or lose certain answers, then look at what
 * it received and at what the phone holds: the user store, the storage and the saved accounts.
 * Much of this is about timing, such as a user who logs out before an answer arrives. Camera and
 * album are mocked and note when they were opened.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { AppState } from 'react-native';
import { fill, openApp, pathname, press } from '@/jest/open-app';
import { stringToBase64 } from '@/lib/base64';
import { standIns } from '@/platform/stand-ins';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore } from '@/stores';
import { getUserList } from '@/stores/saved-accounts';
import { readStorageJson } from '@/stores/storage';

const picture = { uri: 'data:image/jpeg;base64,AAEC', name: 'me.jpg', type: 'image/jpeg' };
/** When camera or album were opened. */
const mockOpenedAt: number[] = [];
// Jest moves this call above the imports. `picture` and `mockOpenedAt` are read when `open` runs,
// and by then they have their values.
jest.mock('@/platform/picture-picker', () => {
  const open = async () => {
    mockOpenedAt.push(performance.now());
    return picture;
  };
  return { takePicture: open, choosePicture: open };
});

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

const sent = (path: string) => sim.received.find(path).map(({ form }) => form);
const at = (path: string) => waitFor(() => expect(pathname()).toBe(path));
const user = () => useUserStore.getState().userInfo;

async function sendCode(label: string, address: string) {
  await fill(label, address);
  await press('send code');
  // The button counts down after sending, as in "Sent(59)", so this waits until the code is on its
  // way.
  await screen.findByText(/^Sent\(\d+\)$/);
}

test('a new address is bound once its code is right', async () => {
  await openApp(sim, '/user-safety/changeEmail', { account: 'demo' });
  await sendCode('Email', 'new@example.com');
  await fill('Code', '000000');
  await press('Confirm');
  await screen.findByText(/code/i);
  await waitFor(() => expect(sent('/account/verify')).toHaveLength(1));
  // A wrong code must end the attempt before the change is sent.
  expect(sent('/account/updateuserinfo')).toEqual([]);

  await fill('Code', '123456');
  await press('Confirm');
  // The app was opened on this page with '/' below it, so going back leads there and not to the
  // fallback '/user-safety'.
  await at('/');
  expect(sent('/account/updateuserinfo')).toMatchObject([{ mailbox: 'new@example.com' }]);
  expect(user()?.mailbox).toBe('new@example.com');
  expect(await readStorageJson('userInfo')).toEqual(user());
});

test('a new address whose answer was lost is bound all the same', async () => {
  await openApp(sim, '/user-safety/changeEmail', { account: 'demo' });
  await sendCode('Email', 'new@example.com');
  await fill('Code', '123456');
  const path = '/account/updateuserinfo';
  // The request itself is lost, so the server still has the old address when the page asks for it.
  // This holds until `undo`.
  const undo = sim.answer({ path, drop: true });
  await press('Confirm');
  await screen.findByText(/^Network connection failed/);
  expect(user()?.mailbox).not.toBe('new@example.com');
  undo();
  // Here the server makes the change and its answer is lost. The page then finds the new address
  // in the user's data and finishes within the same press.
  sim.answer({ path, drop: 'answer', times: 1 });
  await press('Confirm');
  await at('/');
  expect(user()?.mailbox).toBe('new@example.com');

  // A gap in the network takes the question after it, too; the code has been used up by then.
  act(() => router.push('/user-safety/changeEmail'));
  await sendCode('Email', 'newer@example.com');
  await fill('Code', '123456');
  sim.answer({ path, drop: 'answer', times: 1 });
  // The page can't learn that the address is bound, so the first press reports a failure. The
  // second asks again and finishes without checking the used code.
  sim.answer({ path: '/account/userinfo', drop: true, times: 1 });
  await press('Confirm');
  await screen.findByText(/^Network connection failed/);
  await press('Confirm');
  await at('/');
  expect(user()?.mailbox).toBe('newer@example.com');
});

test('nothing is bound to the account of the next user', async () => {
  await openApp(sim, '/user-safety/changeEmail', { account: 'demo' });
  await sendCode('Email', 'new@example.com');
  await fill('Code', '123456');
  // The delay leaves time for another user to sign in between the sending of the code and the
  // answer to it.
  sim.answer({ path: '/account/verify', delay: 100, code: 200, times: 1 });
  await press('Confirm');
  await sim.received.until(({ path }) => path === '/account/verify');
  const manager = await useUserStore
    .getState()
    .login({ username: 'manager', password: btoa('manager') });
  // 200 ms outlast the delay of 100, so a wrong update would have been sent by now.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(sent('/account/updateuserinfo')).toEqual([]);
  expect(user()).toEqual(manager);
});

test('a new password is what the saved account signs in with', async () => {
  await openApp(sim, '/user-safety/phoneNotarize', { account: 'demo' });
  await sendCode('Please enter phone number', '13800000001');
  await fill('Code', '123456');
  await press('Next');
  await at('/user-safety/changePassword');

  const change = async (...[old, chosen, repeated]: string[]) => {
    await fill('Old password', old ?? '');
    await fill('New Password', chosen ?? '');
    await fill('Re-enter password', repeated ?? '');
    await press('Confirm');
  };
  await change('wrong-one', 'geheim+1', 'geheim+1');
  await screen.findByText('The old password is wrong');
  // The server refused, so the new password must not have reached the saved accounts.
  expect(await getUserList()).toEqual([]);

  // Changes the simulator's own record, which makes 'demo-demo' the right old password from here
  // on.
  const demo = sim.world.users.find(({ username }) => username === 'demo');
  if (demo) demo.password = 'demo-demo';
  // The request is lost, so the server keeps the old password and the same change can be sent
  // again with success.
  sim.answer({ path: '/account/change-password', drop: true, times: 1 });
  await change('demo-demo', 'geheim+1', 'geheim+1');
  await screen.findByText(/may already be valid/);
  await change('demo-demo', 'geheim+1', 'geheim+1');
  await waitFor(async () =>
    expect(await getUserList()).toEqual([
      {
        username: 'demo',
        password: stringToBase64('geheim+1'),
        avatar: user()?.avatar ?? '',
        serverCode: 'test_server',
      },
    ]),
  );

  // One that is accepted after its user has logged out stays off the phone.
  act(() => router.push('/user-safety/changePassword'));
  sim.answer({ path: '/account/change-password', delay: 100, code: 200, times: 1 });
  await change('geheim+1', 'geheim+2', 'geheim+2');
  // Waits until the request has arrived, so that the logout falls between it and its answer.
  await sim.received.until(({ form }) => form?.newPassword === stringToBase64('geheim+2'));
  await useUserStore.getState().logout();
  await new Promise((resolve) => setTimeout(resolve, 200));
  // Still the password of the change before: the one accepted after the logout wasn't saved.
  expect((await getUserList())[0]?.password).toBe(stringToBase64('geheim+1'));
});

describe('a profile picture', () => {
  // Emptied in place, as the mock writes to this same array. `void` keeps the hook from returning
  // the removed entries to Jest.
  beforeEach(() => void mockOpenedAt.splice(0));
  // Pictures go to the same path as other changes to the user, so uploads are told apart by their
  // files.
  const uploads = () =>
    sim.received.find('/account/updateuserinfo').flatMap(({ files }) => files ?? []);

  // Puts one saved account on the phone. Its server code decides whether a new picture reaches it:
  // 'test_server' is where the user signs in, 'Japan' is not.
  async function open(saved: string) {
    const account = { username: 'demo', password: '', avatar: '', serverCode: saved };
    await openApp(sim, '/user-safety', {
      account: 'demo',
      secrets: { userList: JSON.stringify([account]) },
    });
  }

  test('from the album reaches record, storage and saved account', async () => {
    // Makes the wait for the sheet long enough to measure.
    standIns.windowPauseMs = 1500;
    await open('test_server');
    await press('Profile photo');
    const pressedAt = performance.now();
    await press('Album');
    await waitFor(() => expect(user()?.avatar).toMatch(/me\.jpg$/));
    // An iPhone drops a window of the system while the sheet slides out.
    expect(mockOpenedAt[0]! - pressedAt).toBeGreaterThan(1490);
    // Set back because the tests after this one share `standIns`.
    standIns.windowPauseMs = 0;
    expect(uploads()).toMatchObject([{ name: 'me.jpg', type: 'image/jpeg' }]);
    expect(await readStorageJson('userInfo')).toEqual(user());
    await waitFor(async () => expect((await getUserList())[0]?.avatar).toBe(user()?.avatar));
  });

  test('from a camera that was refused for good comes after the way through the settings', async () => {
    // With no permission and no way to ask for it, the camera row leads straight to the settings.
    Object.assign(standIns.camera, { granted: false, canAskAgain: false });
    // Must be in place before the app opens, since the listeners are read from the recorded calls.
    const listen = jest.spyOn(AppState, 'addEventListener');
    await open('Japan');
    const goToSettings = async () => {
      const visits = standIns.settingsVisits;
      await press('Profile photo');
      await press('Camera');
      await press('Confirm');
      await waitFor(() => expect(standIns.settingsVisits).toBe(visits + 1));
    };
    const leaveAndReturn = () => {
      for (const [type, tell] of listen.mock.calls) {
        if (type !== 'change') continue;
        tell('background');
        tell('active');
      }
    };
    await goToSettings();
    // Comes back with the permission still refused, which ends the wish for the camera.
    leaveAndReturn();
    standIns.camera.granted = true;
    // The permission is there now, but no wish is left, so the camera must stay closed.
    leaveAndReturn();
    standIns.camera.granted = false;
    await goToSettings();
    standIns.camera.granted = true;
    leaveAndReturn();
    // A second return after the successful one must not open it again.
    leaveAndReturn();
    await waitFor(() => expect(user()?.avatar).toMatch(/me\.jpg$/));
    // Four returns in all, and one of them opened the camera and sent a picture.
    expect([mockOpenedAt.length, uploads().length]).toEqual([1, 1]);
    // This account is saved for another server, so its picture stays empty although the username
    // is the same.
    expect((await getUserList())[0]?.avatar).toBe('');
  });
});

test('a nickname that was refused stays in its field', async () => {
  await openApp(sim, '/user-safety', { account: 'demo' });
  await press(/^Nickname/);
  // Refuses one request; the next one gets the simulator's normal answer.
  sim.answer({ path: '/account/updateuserinfo', code: 400, message: 'No', times: 1 });
  await fill('Nickname', ' Ann ');
  await press('Confirm');
  await screen.findByText('No');
  // Nothing is typed again: the second attempt sends what the open dialog has kept, and ' Ann '
  // arrives without its spaces.
  fireEvent(screen.getByLabelText('Nickname'), 'submitEditing');
  await waitFor(() => expect(user()?.nike).toBe('Ann'));
  await waitFor(() => expect(screen.queryAllByLabelText('Nickname')).toHaveLength(0));
});
