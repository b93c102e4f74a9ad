/*
 * Checks which address `mapImageUri` builds from a path or a whole address, with the version
 * given, null or absent.
 */
import { mapImageUri } from './map-image';

test.each([
  ['a path', '/a.png', undefined, 'http://robot/a.png?t=7'],
  ['a path with a query', '/a.png?size=2', undefined, 'http://robot/a.png?size=2&t=7'],
  ['an address of its own', 'HTTPS://cdn/a.png', ' 2026 4 ', 'HTTPS://cdn/a.png?v=2026%204'],
  ['version 0', '/a.png', 0, 'http://robot/a.png?v=0'],
  ['a signed address', 'https://cdn/a.png?sign=1', null, 'https://cdn/a.png?sign=1'],
  ['no path', ' ', undefined, ''],
])('the address of a map image: %s', (_, address, version, uri) => {
  // An absent version puts the time into the address: held still, it gives `t=7`.
  jest.spyOn(Date, 'now').mockReturnValue(7);
  expect(mapImageUri({ address, version }, 'http://robot')).toBe(uri);
});
