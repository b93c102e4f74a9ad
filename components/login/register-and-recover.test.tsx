/*
 * Walks through registration and the recovery of a password in the whole app, against a simulated
 * server. The helpers fill the forms, tick the agreement and press buttons; the tests then compare
 * the forms the server received, the route parameters and the list of saved accounts. Answers that
 * are refused, lost or cut off are scripted to see what each flow keeps and what it lets the user
 * repeat.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { fill, openApp, params, pathname, press } from '@/jest/open-app';
import { stringToBase64 } from '@/lib/base64';
import { launchSimulators } from '@/simulator/in-test';
import { getUserList } from '@/stores/saved-accounts';
import { checkedProof } from './checked-password';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

/**
 * The forms in the order they arrived. Comparing the whole list with toEqual checks the number of
 * requests as well as their content.
 */
const sent = (path: string) => sim.received.find(path).map(({ form }) => form);

/** The code form that shows, filled, and a code sent there. */
async function fillCodeForm(label: string, address: string, code = '123456') {
  await fill(label, address);
  await press('send code');
  // The number in brackets is left open. Waiting for this text lets the sending finish before the
  // code is typed.
  await screen.findByText(/^Sent\(\d+\)$/);
  await fill('Code', code);
}

/** No form can be sent before the tick. */
async function agree(button: string) {
  expect(await screen.findByRole('button', { name: button })).toBeDisabled();
  await press(/^I read/, 'checkbox');
}

/**
 * Both presses fire without a wait between them, so the second comes while the work of the first
 * is still under way. The callers then expect one request.
 */
async function pressTwice(name: string) {
  const button = await screen.findByRole('button', { name });
  fireEvent.press(button);
  fireEvent.press(button);
}

async function expectLoginAlone() {
  await screen.findByRole('button', { name: 'Log In' });
  // canGoBack is false when the earlier pages were removed, not merely covered.
  expect([pathname(), router.canGoBack()]).toEqual(['/login', false]);
}

describe('a new account', () => {
  const password = 'Пароль+1';
  // The password in the form in which it is both sent and saved; its letters lie outside Latin-1,
  // so the encoding is tested along with it.
  const account = { username: 'newcomer1', password: stringToBase64(password) };

  async function openSecondPage(by = 'Email', title = 'Link Email') {
    await openApp(sim, '/login');
    await press(`Register: ${by}`);
    await fill('Username', account.username);
    await fill('Password', password);
    await fill('Re-enter password', password);
    await agree('Next');
    await pressTwice('Next');
    await screen.findByRole('header', { name: title });
    // A list of exactly one form, although Next was pressed twice.
    expect(sent('/account/verifyunphone')).toEqual([account]);
    // An address is logged, and stays in a browser's history.
    expect(params()).toEqual({ username: account.username });
    // The second page has a tick of its own, so its button starts disabled again.
    await agree('Register');
  }

  test.each([
    [
      'Phone number',
      'Link mobile',
      'Please enter phone number',
      '13900000009',
      '/account/register',
      { phone: '+8613900000009' },
    ],
    [
      'Email',
      'Link Email',
      'Email',
      'new+1@example.com',
      '/account/registerByMailbox',
      { mailbox: 'new+1@example.com' },
    ],
  ])('by %s signs the new user in', async (by, title, label, address, path, asked) => {
    await openSecondPage(by, title);
    await fillCodeForm(label, address, '000000');
    await press('Register');
    await screen.findByText('Wrong verification code');
    // A wrong code is a definite refusal, so no trial sign-in follows it.
    expect(sent('/account/login')).toEqual([]);
    await fill('Code', '123456');
    await pressTwice('Register');
    await screen.findByText('Notification');
    expect([pathname(), router.canGoBack()]).toEqual(['/', false]);
    // Two requests for three presses: one with the wrong code, and one for the double press with
    // the right code.
    expect(sent(path)).toEqual([
      { ...account, ...asked, verifycode: '000000' },
      { ...account, ...asked, verifycode: '123456' },
    ]);
    // toMatchObject compares the name and password and leaves the other saved fields aside.
    expect(await getUserList()).toMatchObject([account]);
  });

  test('is found when the answer was lost, at the latest with the next press', async () => {
    await openSecondPage();
    await fillCodeForm('Email', 'new@example.com');
    // The first press creates the account, but its answer is lost and the trial sign-in is cut off
    // as well, so an error shows. Both scripted failures are then used up, and the second press
    // gets through to the sign-in.
    sim.answer({ path: '/account/registerByMailbox', drop: 'answer', times: 1 });
    sim.answer({ path: '/account/login', drop: true, times: 1 });
    await press('Register');
    await screen.findByText(/^Network connection failed/);
    await press('Register');
    await screen.findByText('Notification');
    expect(await getUserList()).toMatchObject([account]);
  });

  test('is kept when its first sign-in fails', async () => {
    await openSecondPage();
    await fillCodeForm('Email', 'new@example.com');
    // The registration is accepted, so no trial takes place and this answer meets the final
    // sign-in. The account was saved before that, which is why the list holds it.
    sim.answer({ path: '/account/login', code: 1121, times: 1 });
    await press('Register');
    await screen.findByText('Failed to get data');
    expect(await getUserList()).toMatchObject([account]);
    await press('Log In', 'link');
    await expectLoginAlone();
  });

  test('is not made when its second page opens without the first', async () => {
    // The route supplies the user name, but no first page has kept a password, so Register stops
    // before any request.
    await openApp(sim, '/login/registerEmail?username=newcomer1', { account: 'demo' });
    await fillCodeForm('Email', 'new@example.com');
    await press(/^I read/, 'checkbox');
    await press('Register');
    await screen.findByText('Failed to get data');
    expect(sent('/account/registerByMailbox')).toEqual([]);
  });
});

describe('a forgotten password', () => {
  const password = 'Новый-пароль';
  const encoded = stringToBase64(password);

  async function openCodeForm(method: string) {
    await openApp(sim, '/login');
    await press('Forget password', 'link');
    await press(method);
    // The option just pressed has the same text, so the header role tells that the form has
    // opened.
    await screen.findByRole('header', { name: method });
  }

  async function choosePassword() {
    await press('Next');
    await fill('New Password', password);
    // A browser shows them, and keeps them in its history.
    expect(params()).toEqual({});
    await fill('Re-enter password', password);
    await press('Confirm');
    // Comes before the check of the proof, which is cleared when the recovery page is closed on
    // the way to the sign-in page.
    await expectLoginAlone();
    // A link to the same page must not let the next user choose one more.
    expect(checkedProof()).toBeNull();
  }

  test('is replaced by phone, and the new one signs in', async () => {
    await openCodeForm('Phone number verification');
    // The code '1' is refused by the server, so the form stays and takes the right code next.
    await fillCodeForm('Please enter phone number', '13800000001', '1');
    await press('Next');
    await screen.findByText('Wrong verification code');
    expect(sent('/account/login')).toEqual([]);
    await fill('Code', '123456');
    await choosePassword();

    const phone = '+8613800000001';
    const asked = { phone, verifycode: '123456' };
    expect(sent('/account/sendsms')).toEqual([{ phone, type: '2' }]);
    // The code was checked twice, first as '1'; at(-1) picks the check that was accepted. The type
    // is the same '2' with which the code was sent.
    expect(sent('/account/verify').at(-1)).toEqual({ ...asked, type: '2', openid: '', token: '' });
    expect(sent('/account/forgetpassword')).toEqual([{ ...asked, password: encoded }]);

    // Signing in with the new password shows that the server really holds it.
    await fill('Account', 'demo');
    await fill('Password', password);
    await press(/^I read/, 'checkbox');
    await press('Log In');
    await screen.findByText('Notification');
  });

  test('is replaced by e-mail, with a short code filled up', async () => {
    await openCodeForm('Email verification');
    // All three calls are answered with success by script, so a code of four digits passes the
    // check too.
    for (const name of ['sendemail', 'verify', 'forgetpassword']) {
      sim.answer({ path: `/account/${name}`, code: 200 });
    }
    // The address holds a percent sequence that would turn into a plus sign if it were decoded on
    // the way; it has to arrive unchanged.
    await fillCodeForm('Email', 'a%2Bb@example.com', '1234');
    await choosePassword();
    // The check sends the code as typed, '1234'; the zeros are added when the new password is
    // sent.
    expect(sent('/account/verify')).toMatchObject([{ verifycode: '1234' }]);
    expect(sent('/account/forgetpassword')).toEqual([
      { password: encoded, verifycode: '001234', mailbox: 'a%2Bb@example.com' },
    ]);
  });
});
