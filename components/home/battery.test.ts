/*
 * Checks the limits between the battery's states.
 */
import { getBatteryVisualState } from './battery';

// Charging outranks the level, and NaN counts as low.
test.each([
  [65, false, 'high'],
  [64.9, false, 'medium'],
  [25, false, 'medium'],
  [24.9, false, 'low'],
  [Number.NaN, false, 'low'],
  [5, true, 'charging'],
])('a battery at %d%% (charging: %s) looks %s', (battery, charging, state) =>
  expect(getBatteryVisualState(battery, charging)).toBe(state),
);
