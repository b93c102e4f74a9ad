/*
 * Checks the report's figures and the placing of its pictures as plain values, without drawing
 * anything.
 */
import type { CleanLogDetail } from '@/api/clean';
import type { TextKey } from '@/locales';
import { fitMap } from './card-layout';
import { infoRows, metrics } from './run-figures';

test.each<[CleanLogDetail, TextKey, string]>([
  [{ workingDuration: 90 }, 't_task_duration', '1.5 h'],
  [{}, 't_clean_hours', '0 h'],
  [{}, 't_executor', ''],
  [{ executedCircle: 2, totalCircle: 3 }, 't_execute_numbers', 'red 2 /3 t_cishu'],
  [{ executedCircle: 3, totalCircle: 3 }, 't_execute_numbers', 'green 3 /3 t_cishu'],
  [{ plan_area: 12.345 }, 't_plan_cleaning_area', '12.35 ㎡'],
  [{ ele_consumer: 0.5 }, 't_electricity_consumption', '500 wh'],
])('of %j the report says %s: %s', (detail, label, text) => {
  // Info rows have no `done`; giving them an undefined one lets both kinds of row be searched as
  // one list.
  const rows = [
    ...infoRows(detail).map((row) => ({ ...row, done: undefined })),
    ...metrics(detail),
  ];
  const { figure, done } = rows.find((row) => row.label === label)!;
  const parts = [
    done && `${done.isAll ? 'green' : 'red'} ${done.value}`,
    figure.value,
    figure.unit,
  ];
  // Parts that are empty or missing fall out before joining, so a missing author gives an empty
  // text.
  expect(parts.filter(Boolean).join(' ')).toBe(text);
});

test('the whole map lies in the middle of its card, and what was covered in its place on it', () => {
  const map = { width: 400, height: 200, origin: { x: 0, y: 0 } };
  // The scale is 300 / 400 = 0.75, so the map is 150 high and (200 - 150) / 2 = 25 remain above
  // it. One metre is 20 pixels: x = 1 gives 20 * 0.75 = 15 from the left.
  const boxOf = fitMap({ width: 300, height: 200 }, map);
  expect(boxOf(map)).toEqual({ left: 0, top: 25, width: 300, height: 150 });
  expect(boxOf({ width: 100, height: 60, origin: { x: 1, y: 0.5 } })).toEqual({
    left: 15,
    top: 122.5,
    width: 75,
    height: 45,
  });
});
