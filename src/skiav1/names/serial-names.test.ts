/*
 * Checks how the next name and the index of a numbered series follow from the names in use, for
 * patterns, records and translated prefixes.
 */
import { i18n } from '@/locales';
import {
  generateNextSerialName,
  parseSerialNameIndex,
  type SerialNameFormat,
} from './serial-names';

// In the third row 1, 7 and 12 count and the rest give 0, so 13 follows. A null format means three
// digits, an absent one the default pattern with two. Zero digits also become three, negative ones
// become one.
test.each([
  ['P-01', []],
  ['P-001', [], null],
  ['P-13', ['P-01', ' P-7 ', 'P-0012', 'Q-99', 'P-x1', 'p-50', 77, ['P-80']]],
  ['P-100', ['P-99']],
  ['Room-005-A', ['Room-004-A', 'Room-9'], 'Room-xxx-A'],
  ['Bo1-xx', [], 'Box-xx'],
  ['P-001', [], 'abc'],
  ['(a+)2', ['(a+)1', 'aa7'], '(a+)x'],
  ['08', [{ name: 7 }, { name: null }], 'xx'],
  ['Task-0001', [], { prefix: 'Task', separator: '-', digits: 4 }],
  ['P-01', [], { prefix: '', digits: 2 }],
  ['A001', [], { prefix: 'A', digits: 0 }],
  ['A1', [], { prefix: 'A', digits: -5 }],
] as [string, unknown[], ...(SerialNameFormat | null)[]][])(
  '%s follows %j by the format %j',
  (expected, items, ...format) => {
    expect(generateNextSerialName(items, ...format)).toBe(expected);
  },
);

test('the longest accepted prefix wins, and absurd numbers do not count', () => {
  const format = { prefix: 'Task', parsePrefixes: ['Task1'] };
  // Read after "Task" it would be 123. The 400 nines below overflow to Infinity, which counts as
  // 0.
  expect(parseSerialNameIndex('Task123', format)).toBe(23);
  expect(parseSerialNameIndex(`Task${'9'.repeat(400)}`, format)).toBe(0);
});

test('a series begun in one language goes on in another', () => {
  const task = (lng: string) => i18n.t('t_task', { lng });
  const format = { prefix: task('en_US'), digits: 3, language: 'en_US' };
  const items = [{ taskCode: `${task('zh_CN')}007` }, { taskCode: 'Other012' }];
  expect(generateNextSerialName(items, format, 'taskCode')).toBe(`${task('en_US')}008`);
  // No such catalogue: the first Chinese one is read.
  const chinese = { prefix: task('zh_CN'), language: 'zh-XX' };
  // "zh-XX" matches no code in full, so its "zh" decides.
  expect(parseSerialNameIndex(`${task('ru_RU')}4`, chinese)).toBe(4);
});
