/*
 * Checks how the recording helpers treat odd input: spacings as typed, the status as number or
 * text, incomplete points and incomplete routes.
 */
import type { RecordPlanState } from '@/src/skiav1/converters/types';
import {
  createCloudPlanningDraft,
  createPlanningDraftFromRecordPlan,
  isRecordPlanRecording,
  normalizeRecordInterval,
  readRecordPlanState,
} from './record-plan';

test.each([
  ['0.5', 0.5],
  [' 1e-1 ', 0.1],
  ['', 0.1],
  [null, 0.1],
  [0.05, 0.1],
  ['3', 1],
  [1.005, 1],
  [0.125, 0.13],
  ['0.333', 0.33],
  ['0,5', 0.5],
  [undefined, 0.5],
  ['1/0', 0.5],
])('a spacing of %j is %d m', (typed, metres) => {
  expect(normalizeRecordInterval(typed)).toBe(metres);
});

test('a text that is no number leaves the spacing that the caller has', () => {
  expect(normalizeRecordInterval('wide', 0.2)).toBe(0.2);
});

test('a robot records with status 0, as a number or its text', () => {
  // The last two have no status; it converts to NaN, which equals no command.
  const states = [{ status: 0 }, { status: '0' }, { status: 1 }, { status: '2' }, {}, undefined];
  expect(states.map(isRecordPlanRecording)).toEqual([true, true, false, false, false, false]);
});

test('a recorded point needs a place, but no heading', () => {
  const placed = { pointId: '1', position: { x: 1, y: 2 } };
  const points = [placed, null, { pointId: '2', position: { x: 1 } }, { pointId: '3' }];
  // Null, a point without `y` and one without a position drop out. The text form below goes
  // through the same filter.
  expect(readRecordPlanState({ status: 0, points })).toEqual({ status: 0, points: [placed] });
  expect(readRecordPlanState(JSON.stringify({ points }))).toEqual({ points: [placed] });
});

test('a recorded route becomes a plan, whatever is missing in it', () => {
  const points = [{ pointId: '1' }] as RecordPlanState['points'];
  const state = { planId: '5', mapId: '11', planType: '3', planDesc: '', points, status: 0 };
  // The id "5" wins over "new", the type becomes a number, and the empty description stays because
  // just null and undefined are replaced.
  expect(createPlanningDraftFromRecordPlan(state, 'new')).toEqual({
    ...state,
    mapName: '',
    planName: '',
    planType: 3,
  });
  // Points that aren't a list become an empty one, and the empty id gives way to the new one.
  const broken = { planId: '', points: {} as never };
  expect(createCloudPlanningDraft(broken, 'new')).toMatchObject({
    planId: 'new',
    planType: 0,
    planDesc: null,
    points: [],
    virtualWalls: [],
    mapInfo: { id: '', original: { x: 0 } },
  });
});
