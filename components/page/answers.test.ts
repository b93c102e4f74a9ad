/*
 * Sends client requests to a simulated server and checks two results together: the boolean from
 * `isAccepted`, and the words that reach the toast and alert stores. These stores outlive a test,
 * so both are emptied before each one. The simulator must hold its answer for the path before the
 * request is made.
 */
import { cloudRequest } from '@/api/request';
import { i18n } from '@/locales';
import { launchSimulators } from '@/simulator/in-test';
import { useUserStore } from '@/stores';
import { hideAppAlert, useAppAlertStore } from '@/stores/feedback/alert';
import { dismissAppToastV2, useToastV2Store } from '@/stores/feedback/toasts';
import { isAccepted } from './answers';

const sim = launchSimulators();
const path = '/account/userinfo';

beforeEach(async () => {
  hideAppAlert();
  dismissAppToastV2();
  jest.spyOn(console, 'warn').mockImplementation();
  // The expected words below are the English ones.
  await i18n.changeLanguage('en_US');
});

/** All that the user hears, from the client and from the caller. */
const heard = () => [
  ...useToastV2Store.getState().toasts.map(({ title }) => title),
  ...[useAppAlertStore.getState().currentAlert?.message ?? []].flat(),
];

test.each([
  ['a refusal', { code: 400, message: 'No' }, {}, 'No'],
  [
    'a refusal that is left to the caller',
    { code: 400, message: 'No' },
    { showBusinessError: false },
    'No',
  ],
  ['a refusal whose word is a record', { code: 400, message: {} as never }, {}, 'Wrong code'],
  ['a refusal without a word', { code: 400, message: '' }, {}, 'Wrong code'],
  ['a code about which the client is silent', { code: 1121, message: 'Busy' }, {}, 'Busy'],
  ['the end of the session', { code: 504, message: 'Gone' }, {}, 't_please_login_again'],
  ['an HTTP status', { status: 502 }, {}, 'Wrong code'],
  [
    'an app that is too old',
    { status: 426, message: 'Please update the app' },
    {},
    'Please update the app',
  ],
  ['HTTP status 401', { status: 401 }, {}, 't_please_login_again'],
  ['a missing answer', { drop: true }, {}, expect.stringMatching('^Network connection')],
])('of %s the user hears once', async (_, rule, options, words) => {
  sim.answer({ path, ...rule });
  const request = cloudRequest({ url: path, method: 'post', ...options });
  // The key is the fallback: an empty message, a record in its place or a bare status 502 gives no
  // words of its own, so "Wrong code" is heard.
  expect(await isAccepted(request, 't_verification_code_error')).toBe(false);
  // The list must have one entry: a toast and an alert together fail here, and so does silence.
  expect(heard()).toEqual([words]);
});

test('a late refusal for somebody who has signed out says nothing', async () => {
  sim.answer({ path, code: 400, message: '' });
  useUserStore.setState({ token: 'former' });
  const accepted = isAccepted(cloudRequest({ url: path, method: 'post' }));
  // The token goes while the request is under way, so the refusal arrives for nobody: still false,
  // but without the fallback text.
  useUserStore.setState({ token: null });
  expect([await accepted, heard()]).toEqual([false, []]);
});

test('what the server refuses without a word has failed, whatever it was', async () => {
  sim.answer({ path, code: 400, message: '' });
  // Without a second argument the words come from the default key, `t_request_failed`.
  expect(await isAccepted(cloudRequest({ url: path, method: 'post' }))).toBe(false);
  expect(heard()).toEqual(['The request failed. Please try again.']);
});

test('a good answer is accepted', async () => {
  sim.answer({ path, code: 200, message: 'Done' });
  expect(await isAccepted(cloudRequest({ url: path, method: 'post' }))).toBe(true);
  expect(heard()).toEqual([]);
});
