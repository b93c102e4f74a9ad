/*
 * Checks, without drawing a screen, which image counts as the result, which status follows from
 * it, and how percentages are worded.
 */
import type { MapRetouchingData } from '@/stores/retouch-store';
import { findResult, progressText, statusOf } from './retouch-rules';

const IMAGE = { imagePath: ' ', mapUrl: '/new.png' };
const HELD = { image: '/held.png' };

test.each<[string, Partial<MapRetouchingData>, unknown, string]>([
  ['a new image', { mapRetouchingStatus: 4, retouchedMapConfig: IMAGE }, IMAGE, 'completed'],
  ['a failure after it', { mapRetouchingStatus: 5 }, HELD, 'completed'],
  ['done, and the image on its way', { mapRetouchingStatus: 4 }, HELD, 'completed'],
  ['a correction that begins anew', { mapRetouchingStatus: 3 }, null, 'editing'],
  ['its end', { mapRetouchingStatus: 0, retouchedMapConfig: IMAGE }, null, 'idle'],
  [
    "another map's image",
    { mapRetouchingMapId: '12', mapRetouchingStatus: 4, retouchedMapConfig: IMAGE },
    null,
    'editing',
  ],
])('with a result at hand: %s', (_, change, result, status) => {
  // Each row overrides these defaults. With progress 0, status 3 drops the held image, while 4 and
  // 5 keep it.
  const data: MapRetouchingData = {
    mapRetouchingStatus: 0,
    mapRetouchingMapId: '11',
    originalMapConfig: {},
    retouchedMapConfig: {},
    refineProgress: 0,
    updatedAt: 0,
    ...change,
  };
  // `toBe` compares identity: `useRetouch` holds a new result whenever the image is another
  // object, so the same one must come back.
  expect(findResult(HELD, data, '11')).toBe(result);
  // For map 12 the result is null, yet status 4 alone still gives 'editing'; `useRetouch` passes
  // IDLE for another map to prevent that.
  expect(statusOf(data.mapRetouchingStatus, result !== null)).toBe(status);
});

// Clamped first, then rounded: 12.5 gives 13%, and 250 stops at 100%.
test.each([
  [12.5, '13%'],
  [-3, '0%'],
  [250, '100%'],
  [undefined, '0%'],
])('%s percent', (percent, text) => expect(progressText(percent)).toBe(text));
