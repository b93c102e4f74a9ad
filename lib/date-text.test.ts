/*
 * Checks which texts are read as local time, as UTC or not at all.
 */
import { parseDateText } from './date-text';

// ".25" is padded to 250 ms, and 18:50 at +05:30 is 13:20 UTC. February 30 would roll over to
// March 2, so it gives null.
test.each([
  ['a server text is local time', '2026-04-28 18:50:18', new Date(2026, 3, 28, 18, 50, 18)],
  ['so is a date alone', '2026-04-28', new Date(2026, 3, 28)],
  ['ISO 8601', '2026-04-28T18:50:18.25Z', new Date(Date.UTC(2026, 3, 28, 18, 50, 18, 250))],
  ['with an offset', '2026-04-28T18:50:18+05:30', new Date(Date.UTC(2026, 3, 28, 13, 20, 18))],
  ['no such day', '2026-02-30 10:00:00', null],
  ['an empty database time', '0000-00-00 00:00:00', null],
  ['a text that some engines read as a date', '12', null],
])('%s', (_, text, date) => expect(parseDateText(text)).toEqual(date));
