/*
 * Checks the country list, the search in it, and how a zone and a number become the phone text.
 */
import { countryList, findDialZones, indexList, isCountry } from './dial-zones';
import { phoneValue } from './phone-value';

const { list } = countryList;

test('every country stands in the section of its letter, each with a code of its own', () => {
  const countries = list.filter(isCountry);
  const sections = list.flatMap((item) => (isCountry(item) ? [] : item.index));
  expect(countries).toHaveLength(216);
  // The list has no section for W or X.
  expect(sections.join('')).toBe('ABCDEFGHIJKLMNOPQRSTUVYZ');
  expect(new Set(countries.map(({ code }) => code)).size).toBe(216);
  // A zone has one to four digits and no leading zero.
  expect(countries.filter(({ zone }) => !/^[1-9]\d{0,3}$/.test(zone))).toEqual([]);
  expect(sections.filter((letter) => !indexList.includes(letter))).toEqual([]);

  // Starts empty, so a country that stood before the first section heading would fail.
  let section = '';
  for (const item of list) {
    if (!isCountry(item)) section = item.index;
    else expect(item.en.charAt(0)).toBe(section);
  }
});

test.each([
  ['jap', ['Japan']],
  [' JAP ', ['Japan']],
  ['日本', ['Japan']],
  ['81', ['Japan', 'Serbia']],
  ['269', ['Comoros', 'Mayotte']],
  ['no such place', []],
])('the query "%s" finds %j', (query, names) => {
  // Arrays must agree in length and order here, so a surplus hit fails too.
  expect(findDialZones(query)).toMatchObject(names.map((en) => ({ en })));
});

// `toBe` asks for the very same array, not for an equal copy.
test('a blank query shows everything', () => expect(findDialZones('  ')).toBe(list));

test.each([
  [1684, ' 6331234 ', '+16846331234'],
  [86, '   ', ''],
])('zone %i and number "%s" are sent as "%s"', (zone, number, phone) => {
  expect(phoneValue(zone, number)).toEqual({ zone, phoneNumber: number.trim(), phone });
});
