/*
 * Checks the conversions and limits of the settings' numbers, above all where binary fractions
 * would show.
 */
import { speedRange } from './options';
import {
  decimalToPercent,
  isValidPhoneNumber,
  metresToCentimetres,
  nearestStep,
  percentToDecimal,
  secondsToMinutes,
  stepsOf,
} from './values';

test('fractions and percent', () => {
  const fractions = [0.3, 0.125, 0.575, 0.255, 1.5, Number.NaN, '0.3', null, true];
  // 0.575 * 100 is 57.49999999999999, hence 57 and not 58. The text '0.3' gives 0, as only the
  // type number counts.
  expect(fractions.map(decimalToPercent)).toEqual([30, 13, 57, 26, 150, 0, 0, 0, 0]);
  expect([1, 55, 57, 100].map(percentToDecimal)).toEqual([0.01, 0.55, 0.57, 1]);
});

test('numbers come without a binary rest', () => {
  expect([0.03, 0.07, 0.055].map(metresToCentimetres)).toEqual([3, 7, 5.5]);
  expect([90, 600].map(secondsToMinutes)).toEqual([1.5, 10]);
  expect(stepsOf(speedRange('Q7'))).toEqual([0.3, 0.4, 0.5, 0.6, 0.7, 0.8]);
  expect(stepsOf(speedRange('R9Arov'))).toEqual([0.3, 0.4, 0.5]);
  // 0.64 lies 3.4 steps above 0.3 and so becomes 0.6; 0.1 and 2 end at the limits.
  const speeds = [0.3 + 3 * 0.1, 0.64, 0.1, 2].map((speed) => nearestStep(speed, speedRange('Q7')));
  expect(speeds).toEqual([0.6, 0.6, 0.3, 0.8]);
});

// Blanks and brackets go before the match: "(0755) 1234-5678" becomes "07551234-5678", too long
// before its hyphen for an area code.
test.each([
  ['138 0013 8000', true],
  ['(0755) 1234 5678', true],
  ['0755-12345678', true],
  ['+1234567', true],
  ['123456', false],
  ['1234567890123456', false],
  ['(0755) 1234-5678', false],
  ['01-1234567', false],
  ['123.4567', false],
  ['', false],
])('%s is a phone number: %s', (text, isOne) => {
  expect(isValidPhoneNumber(text)).toBe(isOne);
});
