/*
 * Checks that tags are matched whatever their case, separator or surrounding blanks.
 */
import { normalizeRobotLanguage } from './robot-language';

// A region without its own entry falls back to its language.
test.each([
  ['JA', 'ja_JP'],
  ['zh-Hant', 'zh_TW'],
  [' zh-tw ', 'zh_TW'],
  ['zh_HK', 'zh_CN'],
  ['en-GB', 'en_US'],
  ['de_DE', null],
  ['', null],
])('the robot knows "%s" as %s', (tag, code) => expect(normalizeRobotLanguage(tag)).toBe(code));
