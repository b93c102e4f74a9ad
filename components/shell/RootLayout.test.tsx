/*
 * Runs the real root layout in a test router with tiny pages, and checks both the address where
 * the app ends up and the pages drawn on the way. Each page adds its name to one shared set while
 * it renders, so even a page that is replaced at once leaves a trace. The tests that read the set
 * clear it before they start the app. Time is moved by hand, 30 steps of 100 ms, to get through
 * the preparation and the welcome.
 */
import { act, screen } from '@testing-library/react-native';
import { router, Slot } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Linking, Text } from 'react-native';
import { standIns } from '@/platform/stand-ins';
import { hideAppAlert, showAppAlert } from '@/stores/feedback/alert';
import { hideLoading, showLoading } from '@/stores/feedback/loading';
import { openLink } from './open-link';
import { RootLayout } from './RootLayout';
import { UnknownAddress } from './UnknownAddress';

const drawn = new Set<string>();

function draw(name: string) {
  drawn.add(name);
  return <Text>{name}</Text>;
}

const routes = {
  _layout: { default: RootLayout, unstable_settings: { anchor: '(tabs)' } } as never,
  '(tabs)/_layout': Slot,
  '(tabs)/index': () => draw('home'),
  'alarm-operation-list/index': () => draw('alarms'),
  'login/index': () => draw('login'),
  'pages-locale/home/index': () => draw('robot'),
  modal: () => draw('modal'),
  '+not-found': UnknownAddress,
  '+native-intent': { redirectSystemPath: openLink } as never,
};

test.each([
  ['/', '/login', ['login']],
  ['/alarm-operation-list', '/login', ['login']],
  ['/login/index', '/login', ['login']],
  ['/login/nowhere', '/login', ['login']],
  ['/pages-locale/home', '/pages-locale/home', ['login', 'robot']],
])(
  'opened at %s with nobody signed in, the app is at %s and draws %j',
  async (url, path, names) => {
    // With the agreement already confirmed, the welcome ends by its own timer and needs no press
    // in the dialog.
    localStorage.setItem('welcome_agreement_confirmed', '1');
    drawn.clear();
    const app = renderRouter(routes, { initialUrl: url });
    // The preparation's own waits, then the welcome.
    for (let step = 0; step < 30; step++) await act(() => jest.advanceTimersByTimeAsync(100));

    expect(app.getPathname()).toBe(path);
    // Sorted, since the set keeps the order of drawing. That "alarms" is missing proves that the
    // protected page was not drawn even for a moment.
    expect([...drawn].sort()).toEqual(names);

    // So does a link that comes later.
    await act(() => router.navigate('/alarm-operation-list'));
    expect([app.getPathname(), [...drawn].sort()]).toEqual(['/login', names]);

    // Two at once leave no empty page below it.
    const below = router.canGoBack();
    // Both in one `act`, so that the second page opens before the first has given way to the login
    // screen. `canGoBack` must then answer as it did before.
    await act(async () => {
      router.push('/alarm-operation-list');
      router.push('/modal');
    });
    expect([app.getPathname(), router.canGoBack(), [...drawn].sort()]).toEqual([
      '/login',
      below,
      names,
    ]);
  },
);

test('who only hears the app finds nothing of a page that it covers', async () => {
  standIns.screenReader = true;
  localStorage.setItem('welcome_agreement_confirmed', '1');
  renderRouter(routes, { initialUrl: '/login' });
  for (let step = 0; step < 30; step++) await act(() => jest.advanceTimersByTimeAsync(100));
  // The steps build on each other: the loading cover comes while the alert is still open, so
  // hiding the alert alone must not bring the page back. Only the last step leaves nothing above
  // it.
  for (const [change, isFound] of [
    [() => showAppAlert({ message: 'Sure?' }), false],
    [showLoading, false],
    [hideAppAlert, false],
    [hideLoading, true],
  ] as const) {
    act(() => change());
    expect(screen.queryAllByText('login')).toHaveLength(isFound ? 1 : 0);
  }
  standIns.screenReader = false;
});

test.each([
  ['alarm-operation-list', 'nobody', '/login', ['login']],
  ['pages-locale/home', 'nobody', '/pages-locale/home', ['login', 'robot']],
  ['alarm-operation-list', 'a user', '/alarm-operation-list', ['alarms', 'home']],
  ['', 'a user', '/', ['home']],
])(
  'a link to "%s" during the welcome, with %s signed in, leads to %s',
  async (to, who, path, names) => {
    localStorage.setItem('welcome_agreement_confirmed', '1');
    const session = who === 'a user' ? JSON.stringify({ openid: '1', token: 'valid' }) : '';
    sessionStorage.setItem('userInfo', session);
    drawn.clear();
    const listen = jest.spyOn(Linking, 'addEventListener');
    const app = renderRouter(routes, { initialUrl: '/' });
    await act(() => jest.advanceTimersByTimeAsync(500));
    // The newest "url" listener belongs to the app just rendered; calling it acts as a link that
    // arrives while the app runs.
    const [, open] = listen.mock.calls.findLast(([type]) => type === 'url')!;
    await act(async () => open({ url: `robotapp://${to}` }));
    for (let step = 0; step < 30; step++) await act(() => jest.advanceTimersByTimeAsync(100));
    // The lists include what `openFirst` lays below the linked page: the tabs for a user, the
    // login screen for nobody.
    expect([app.getPathname(), [...drawn].sort()]).toEqual([path, names]);
  },
);
