/*
 * Checks the pure functions behind the device list's filters: what the query holds for unset, zero
 * and chosen filters, and how a repeated choice clears one.
 */
import { choose, deviceQuery } from './device-query';

/**
 * Keyword and page stay fixed, so the tests differ only in the choices; the keyword keeps its
 * outer spaces.
 */
const query = (chosen: object, projectId = (id: string | number) => id) =>
  deviceQuery({ keyword: ' Q7 ', chosen }, { pageNum: 3, pageSize: 20 }, projectId);

const open = {
  deviceOnlineStatus: null,
  deviceType: null,
  keyword: ' Q7 ',
  pageNum: 3,
  pageSize: 20,
  projectIds: null,
  useStatus: null,
  deviceTS: null,
};

// Compared as JSON, since `toEqual` ignores the order of keys.
test('filters that are not set let everything through, in the order that the server expects', () => {
  expect(JSON.stringify(query({}))).toBe(JSON.stringify(open));
});

test('0 is a choice, but no project', () => {
  const chosen = { deviceOnlineStatus: 0, useStatus: 0, projectIds: 0 };
  expect(query(chosen)).toEqual({ ...open, deviceOnlineStatus: 0, useStatus: 0 });
});

test('a project travels as it came, or as a text', () => {
  expect(query({ projectIds: 42 }).projectIds).toEqual([42]);
  expect(query({ projectIds: 42 }, String).projectIds).toEqual(['42']);
});

// 42 and "42" count as the same choice, while 7 replaces 42.
test('the same choice once more clears its filter, and no other', () => {
  const chosen = choose(choose({}, 'projectIds', 42), 'useStatus', 0);
  expect(choose(chosen, 'projectIds', '42')).toEqual({ projectIds: null, useStatus: 0 });
  expect(choose(chosen, 'projectIds', 7)).toEqual({ projectIds: 7, useStatus: 0 });
});
