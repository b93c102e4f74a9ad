/*
 * Tells one story of stored records under a fixed clock, so that the limit of 60 days can be met
 * to the millisecond.
 */
import { writeStorageJson } from '@/stores/storage';
import {
  markNetworkPromptShown,
  readRobotUsageRecords,
  touchRobotUsageRecord,
} from './usage-records';

const DAY = 24 * 60 * 60 * 1000;
const now = Date.UTC(2030, 0, 1);

beforeEach(() => jest.useFakeTimers({ now }));
afterEach(() => jest.useRealTimers());

test('a robot in use keeps its past; one unused for 60 days and what is no record go', async () => {
  // Exactly 60 days old is still kept; the next record is one millisecond older.
  await writeStorageJson('locale-robot-usage-storage', {
    ' used ': { firstTime: 1, nextTime: now - 60 * DAY, hasPromptedNetworkConnect: true },
    old: { firstTime: 1, nextTime: now - 60 * DAY - 1 },
    broken: { firstTime: 1 },
    gone: null,
  });
  // A blank serial gives the cleaned list without saving it, so the read below still finds "old".
  expect(Object.keys(await touchRobotUsageRecord(' '))).toEqual(['used']);
  expect(Object.keys(await readRobotUsageRecords())).toEqual(['used', 'old']);

  // Does nothing yet, as there is no such record; the later call finds one.
  await markNetworkPromptShown('new');
  await touchRobotUsageRecord('new');
  await markNetworkPromptShown(' new ');
  await touchRobotUsageRecord('used');
  expect(await readRobotUsageRecords()).toEqual({
    used: { firstTime: 1, nextTime: now, hasPromptedNetworkConnect: true },
    new: { firstTime: now, nextTime: now, hasPromptedNetworkConnect: true },
  });
});
