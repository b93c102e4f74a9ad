import { render, screen } from '@testing-library/react-native';
import { Linking } from 'react-native';
import { HtmlView } from './web-view';

test.each([
  ["Android's link", { url: 'https://a.example/' }, false],
  ["an iPhone's link", { url: 'https://a.example/', isTopFrame: true }, false],
  ['a frame in the page', { url: 'https://a.example/', isTopFrame: false }, true],
  ['a place in the page', { url: 'about:blank#end', isTopFrame: true }, true],
])('%s: %j stays in the page: %s', (_, request, stays) => {
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  open.mockClear();
  render(<HtmlView html="" label="Terms" />);
  const page = screen.getByLabelText('Terms').props;
  expect(page.onShouldStartLoadWithRequest(request)).toBe(stays);
  expect(open.mock.calls).toEqual(stays ? [] : [[request.url]]);
});
