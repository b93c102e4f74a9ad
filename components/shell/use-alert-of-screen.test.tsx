/*
 * Checks that an alert lives as long as the screen it was raised on. A small app with tabs and a
 * stack runs `useAlertOfScreen` in its layout, while its screens raise alerts in an effect as they
 * open.
 */
import { act } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { Tabs } from 'expo-router/js-tabs';
import { renderRouter } from 'expo-router/testing-library';
import { useEffect, useState } from 'react';
import { hideAppAlert, showAppAlert, useAppAlertStore } from '@/stores/feedback/alert';
import { useAlertOfScreen } from './use-alert-of-screen';

/** Like the app's, it draws the first screen later. */
function Layout() {
  const [running, setRunning] = useState(false);
  useEffect(() => setRunning(true), []);
  useAlertOfScreen();
  return running ? <Stack /> : null;
}

function Greeting() {
  useEffect(() => showAppAlert({ title: 'Hello' }), []);
  return null;
}

const title = () => useAppAlertStore.getState().currentAlert?.title;

test.each(['/', '/greeting'])('what %s says as it opens stays until the user goes on', (path) => {
  hideAppAlert();
  const app = renderRouter({
    _layout: Layout,
    '(tabs)/_layout': () => <Tabs />,
    '(tabs)/index': path === '/' ? Greeting : () => null,
    greeting: Greeting,
    other: () => null,
  });
  if (path !== '/') {
    // Gives the home an alert first, so that "Hello" has to replace it and belong to the pushed
    // screen.
    act(() => showAppAlert({ title: 'Home' }));
    act(() => router.push(path as Href));
  }
  expect(app.getPathname()).toBe(path);
  expect(title()).toBe('Hello');
  // Changes the state of the router but not the route in front, so the alert has to stay.
  act(() => router.setParams({ tab: '2' }));
  expect(title()).toBe('Hello');
  act(() => router.push('/other' as Href));
  expect(title()).toBeUndefined();
});
