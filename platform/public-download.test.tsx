/*
 * Runs `saveFileToPublicDownload` under different systems, versions and permission answers, with
 * the native module and the share sheet mocked. Both mocks log their arguments to `mockCalls`, and
 * each row names the calls, or the error, that must come of it.
 */
import { PermissionsAndroid, Platform } from 'react-native';
import * as phone from './public-download';

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only if their
 * names begin with `mock`. The array is touched only when a mocked function runs, by which time it
 * exists.
 */
const mockCalls: unknown[][] = [];
jest.mock('expo', () => ({
  ...jest.requireActual('expo'),
  requireNativeModule: (name: string) => ({
    saveFileToDownload: async (...args: unknown[]) => void mockCalls.push([name, ...args]),
  }),
}));
jest.mock('expo-sharing', () => ({
  shareAsync: async (...args: unknown[]) => void mockCalls.push(['share', ...args]),
}));

const request = { sourceUri: 'file:///cache/a.pdf', fileName: 'a.pdf' };
const copied = ['PublicDownload', 'file:///cache/a.pdf', 'a.pdf'];

// On version 34 the answer "denied" changes nothing, since nobody asks from 29 on. A `subDir` that
// is given, even an empty one, replaces the default.
test.each([
  ['android', 34, 'denied', {}, [copied.concat(null as never, 'Robot')]],
  [
    'android',
    34,
    'denied',
    { mimeType: 'application/pdf', subDir: '' },
    [[...copied, 'application/pdf', '']],
  ],
  ['android', 28, 'granted', {}, [[...copied, null, 'Robot']]],
  ['android', 28, 'never_ask_again', {}, 'SavePermissionDeniedError'],
  ['ios', '26.1', 'denied', {}, [['share', 'file:///cache/a.pdf']]],
] as const)('%s %s, permission %s: %j', async (os, version, answer, more, expected) => {
  mockCalls.length = 0;
  jest.replaceProperty(Platform, 'OS', os);
  Object.defineProperty(Platform, 'Version', { configurable: true, get: () => version });
  const asked = jest.spyOn(PermissionsAndroid, 'request').mockResolvedValue(answer as never);
  asked.mockClear();

  const saved = phone.saveFileToPublicDownload({ ...request, ...more });
  if (typeof expected === 'string') {
    await expect(saved).rejects.toBeInstanceOf(phone.SavePermissionDeniedError);
    // A refusal has to come before anything is copied.
    expect(mockCalls).toEqual([]);
  } else {
    await saved;
    expect(mockCalls).toEqual(expected);
  }
  // Version 28 alone asks; iOS goes to the share sheet before that.
  expect(asked).toHaveBeenCalledTimes(version === 28 ? 1 : 0);
});
