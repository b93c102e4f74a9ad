/*
 * Renders the phone's HtmlView and calls by hand the handlers that it gave to the page, so no link
 * is really followed. A spy on Linking.openURL shows what the system was asked to open.
 */
import { render, screen } from '@testing-library/react-native';
import { Linking, Platform } from 'react-native';
import { HtmlView } from './web-view';

const web = 'https://a.example/';
/**
 * Android's rows lack both fields: isTopFrame then counts as true, and the platform alone makes it
 * a tap.
 */
const tapped = { navigationType: 'click', isTopFrame: true };

test.each([
  ['android', 'a link', { url: web }, 'opens'],
  ['android', 'a link into another app', { url: 'intent://pay#Intent;end' }, 'does nothing'],
  ['ios', 'a link', { ...tapped, url: 'tel:100' }, 'opens'],
  ['ios', 'a link into another app', { ...tapped, url: 'pay://all' }, 'does nothing'],
  ['ios', 'the page by itself', { ...tapped, url: web, navigationType: 'other' }, 'does nothing'],
  ['ios', 'a frame in the page', { ...tapped, url: web, isTopFrame: false }, 'stays'],
  ['ios', 'a place in the page', { ...tapped, url: 'about:blank#end' }, 'stays'],
] as const)('%s: %s (%j) %s', (os, _, request, fate) => {
  jest.replaceProperty(Platform, 'OS', os);
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  // Spying again can return the spy of the case before, with its calls.
  open.mockClear();
  render(<HtmlView html="" label="Terms" />);
  const page = screen.getByLabelText('Terms').props;
  expect(page.javaScriptEnabled).toBe(false);
  // 'opens' and 'does nothing' both answer false; the spy tells them apart.
  expect(page.onShouldStartLoadWithRequest(request)).toBe(fate === 'stays');
  expect(open.mock.calls).toEqual(fate === 'opens' ? [[request.url]] : []);
});

test('a link that wants a window of its own opens beside the app, but for one into another app', () => {
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  open.mockClear();
  render(<HtmlView html="" label="Terms" />);
  const { onOpenWindow } = screen.getByLabelText('Terms').props;
  for (const targetUrl of [web, 'pay://all']) onOpenWindow({ nativeEvent: { targetUrl } });
  expect(open.mock.calls).toEqual([[web]]);
});
