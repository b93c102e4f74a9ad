/*
 * Runs the password and user name rules over texts at their limits.
 */
import { i18n } from '@/locales';
import { validateNewPassword } from './password-rules';
import { validateUsername } from './username-rule';

const EMPTY = 'Password Cannot be empty';
const FORMAT = 'Password is 6-18 digits of alphanumeric symbols';

// The expected messages are the English ones.
beforeAll(() => i18n.changeLanguage('en_US'));

// The password is judged before its repetition. U+3000 counts as white space; Cyrillic and
// accented letters may pass.
test.each([
  ['', '', EMPTY],
  ['12345', '', FORMAT],
  ['abc def', '', FORMAT],
  ['abcdef\u3000', '', FORMAT],
  ['abcde密', '', FORMAT],
  ['123456', '', 'Please re-enter password'],
  ['123456', '1234567', 'Re-enter Password Incorrect'],
  ['пароль', 'пароль', ''],
  ['é!"#%+', 'é!"#%+', ''],
])('of the password "%s", repeated as "%s", it says "%s"', (password, repeated, problem) => {
  expect(validateNewPassword(password, repeated, 'Password')).toBe(problem);
});

// Six and eighteen characters are the limits; a line break at the end fails too.
test.each([
  ['a12345', true],
  ['Abcdefghij12345678', true],
  ['a1234', false],
  ['123456', false],
  ['user_1', false],
  ['user 1', false],
  ['a123456\n', false],
])('the user name %j may pass: %s', (username, passes) => {
  expect(validateUsername(username) === '').toBe(passes);
});
