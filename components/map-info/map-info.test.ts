/*
 * Checks the rules for floors and names by tables of an input and its result, where `undefined`
 * stands for no problem.
 */
import { cleanFloor, floorProblem, nameProblem } from './map-info';

// Letters go first: in "F-1" the minus sign then leads and may stay.
test.each([
  ['1a-2', '12'],
  ['--5', '-5'],
  ['5-', '5'],
  ['F-1', '-1'],
])('of a floor typed as "%s" stays "%s"', (typed, kept) => {
  expect(cleanFloor(typed)).toBe(kept);
});

// Leading zeros don't count: "007" is 7.
test.each([
  ['', 't_please_input_which_floor'],
  ['-', 't_map_manage_floor_invalid'],
  ['-0', 't_map_manage_floor_invalid'],
  ['000', 't_map_manage_floor_invalid'],
  ['1000', 't_map_manage_floor_invalid'],
  ['999', undefined],
  ['-999', undefined],
  ['007', undefined],
])('floor "%s": %s', (floor, problem) => {
  expect(floorProblem(floor)).toBe(problem);
});

test('a name needs more than spaces', () => {
  expect([nameProblem('  '), nameProblem(' A ')]).toEqual(['t_please_input_map_name', undefined]);
});
