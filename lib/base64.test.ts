/*
 * Checks the conversions both ways, and what decoding refuses.
 */
import { base64ToString, stringToBase64 } from './base64';

test.each([
  ['', ''],
  ['Пароль 1', '0J/QsNGA0L7Qu9GMIDE='],
  ['机器人 🤖', '5py65Zmo5Lq6IPCfpJY='],
])('"%s" is %s', (text, base64) => {
  expect(stringToBase64(text)).toBe(base64);
  expect(base64ToString(base64)).toBe(text);
});

// The second is valid Base64, but its byte 0xFF never occurs in UTF-8.
test.each(['no Base64!', '/w=='])('"%s" is no text', (base64) => {
  expect(() => base64ToString(base64)).toThrow();
});
