/*
 * Pins down how a recording's draft is normalised, how it is turned into the payloads for the
 * fleet server and the robot, how an extension gets a free name, and how a progress message is
 * read. The cases share one settled snapshot and one sample frame, and each changes only the
 * fields it is about.
 */
import {
  cloudRecordMapPayload,
  createIncrementMapName,
  createRecordMapDraft,
  RECORD_MAP,
  readMapProgress,
  resolveIdentifyTriangle,
  robotRecordMapPayload,
} from './record-map';

/**
 * The blanks around the name and the numeric flag are deliberate input: the payloads below expect
 * "Hall" and a flag read as true.
 */
const snapshot = {
  mapRecordingStatus: 0,
  closedLoopStatus: false,
  floorNum: 3,
  mapName: ' Hall ',
  recordMapMethod: 0,
  identifyTriangle: 1,
  exploreReturning: false,
  withDefaultPlan: false,
  updatedAt: 1,
};

test('a recording that nobody has settled is a new map without a charging pile', () => {
  const empty = {
    mapName: 'New map',
    floorNum: undefined,
    identifyTriangle: false,
    recordMapMethod: 0,
    withDefaultPlan: false,
  };
  expect([createRecordMapDraft(), createRecordMapDraft({ mapName: '  ' })]).toEqual([empty, empty]);
});

test('the charging pile is wanted in whatever form that is sent', () => {
  const read = (flags: unknown[]) =>
    flags.map((flag) => resolveIdentifyTriangle({ identifyTriangle: flag as boolean }));
  expect(read([true, 1, -1, '1', 'true', 'TRUE'])).toEqual(Array(6).fill(true));
  // Text is matched whatever its case, but not trimmed, so " 1" counts as no.
  expect(read([false, 0, '0', ' 1', 'yes', null, undefined])).toEqual(Array(7).fill(false));
});

const me = { openid: '7', token: 'secret', id: '101' };
const { start, finish, cancel } = RECORD_MAP;

// Columns: the case, changes to the snapshot, fields expected in every command, and fields
// expected at the start alone. An extension has pillar 2 although its flag is set, and a missing
// floor becomes "".
test.each([
  ['a new map', {}, { pillar: 1, floor: 3 }, {}],
  [
    'one without a pile or a floor',
    { identifyTriangle: 0, floorNum: undefined },
    { pillar: 0, floor: '' },
    {},
  ],
  ['an extension', { recordMapMethod: 2 }, { pillar: 2, floor: 3 }, { type: 2, originMapId: '11' }],
])('the fleet server is told of %s', (_, changed, always, atStart) => {
  const draft = createRecordMapDraft({ ...snapshot, ...changed });
  const origin = 'originMapId' in atStart ? { originMapId: '11' } : {};
  const common = { ...me, name: 'Hall', ...always };
  expect(cloudRecordMapPayload(draft, start, { ...me, ...origin })).toEqual({
    ...common,
    status: 0,
    ...atStart,
  });
  expect(cloudRecordMapPayload(draft, finish, me)).toEqual({ ...common, status: 1 });
  expect(cloudRecordMapPayload(draft, cancel, me)).toEqual({ ...common, status: 2 });
});

test('the robot is told what the screen shows, and the rest as it was settled', () => {
  const draft = createRecordMapDraft({ ...snapshot, recordMapMethod: 2 });
  const settled = { method: 2, identifyTriangle: true, floorNum: 3, withDefaultPlan: false };
  // Without a third argument the name comes from the draft; with one, the shown name replaces it
  // and the origin is added.
  expect(robotRecordMapPayload(draft, cancel)).toEqual({ ...settled, status: 2, mapName: 'Hall' });
  const shown = { mapName: 'Hall_Increment', originMapId: '11' };
  expect(robotRecordMapPayload(draft, start, shown)).toEqual({ ...settled, status: 0, ...shown });
});

// The first free number is taken, so a gap is filled: with the plain name, 1 and 3 in use, 2
// follows. Taken names are trimmed but compared by case. An existing suffix is dropped first,
// unless nothing would be left of the name.
test.each([
  ['Hall', [], 'Hall_Increment'],
  ['Hall', ['Hall_Increment ', undefined], 'Hall_Increment1'],
  ['Hall', ['Hall_Increment', 'Hall_Increment1', 'Hall_Increment3'], 'Hall_Increment2'],
  ['Hall_Increment3', ['hall_increment'], 'Hall_Increment'],
  ['_Increment', [], '_Increment_Increment'],
  ['  ', [], 'New map_Increment'],
])('an extension of "%s" beside %j is called %s', (name, taken, expected) => {
  expect(createIncrementMapName(name, taken, 'Increment', ' New map ')).toBe(expected);
});

const frame = { config: { origin: [1, 2] }, bytes: 'iVBO', serial: 5, mapName: 'Hall', method: 2 };
/**
 * The serial 5 serves as both version and time of update, and the origin pair is split into x and
 * y.
 */
const told = { version: 5, updatedAt: 5, originX: 1, originY: 2 };
test.each([
  ['as Base64', JSON.stringify(frame), { raster: { ...told, imageBitmap: 'iVBO' } }],
  [
    'as numbers, in a plain record',
    { ...frame, bytes: [1, 2] },
    { raster: { ...told, imageBitmap: Uint8Array.of(1, 2) } },
  ],
  ['null', 'null', null],
  ['without an origin', JSON.stringify({ ...frame, config: {} }), undefined],
  ['cut off', JSON.stringify(frame).slice(0, 30), undefined],
  ['missing', undefined, undefined],
])('a map that comes %s', (_, msg, expected) => {
  const progress = readMapProgress(msg);
  // `toBe` keeps null and undefined apart, on which the count of reports depends.
  if (!expected) return expect(progress).toBe(expected);
  expect(progress).toMatchObject({
    ...expected,
    snapshot: { mapName: 'Hall', recordMapMethod: 2 },
  });
});
