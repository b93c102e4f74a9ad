/*
 * Pins the edges: the unit is chosen before rounding, so 999999.5 stays m² as 1000000.
 */
import { formatAreaText } from './format-area-text';

test.each([
  [Number.NaN, '0m²'],
  [-1, '0m²'],
  [0.04, '0.0m²'],
  [99.95, '100.0m²'],
  [100.5, '101m²'],
  [999_999.5, '1000000m²'],
  [1_250_000, '1.3km²'],
  [123_456_789, '123km²'],
])('%d square metres are %s', (area, text) => expect(formatAreaText(area)).toBe(text));
