/*
 * Follows the backend's message through the builder to the translated alert lines. The translator
 * used here gives back the key with its parameters as JSON, so an expected text shows both.
 */
import { buildReachabilityConfirmMessage, resolveAlertMessageLines } from './confirm-message';

const VACUUMING = 2;
const MOVING = 1;

const linesOf = (options: Partial<Parameters<typeof buildReachabilityConfirmMessage>[0]>) =>
  resolveAlertMessageLines(
    buildReachabilityConfirmMessage({ taskMode: MOVING, ...options }),
    (key, params) => `${key}${JSON.stringify(params ?? '')}`,
  );

// For the map named twice, splitting at Lobby gives "On ", ", " and "!"; the expected text keeps
// the first two around the name, trimmed.
test.each([
  ['a blank message', { message: ' ' }, 't_is_start_task{}'],
  ['no message, but words for it', { fallbackMessage: 'Go?' }, 'Go?'],
  ['no map', { message: ' Start "now? ' }, 'Start "now?'],
  ['a map in quotes', { message: 'On “Lobby” "now"?' }, 'On “Lobby” "now"?'],
  ['a map that is named twice', { message: 'On Lobby, Lobby!', mapName: 'Lobby' }, 'On Lobby,'],
  ['a map that is not named', { message: 'Start on ', mapName: 'Lobby' }, 'Start on Lobby'],
])('the question before a start: %s', (_, options, text) => {
  expect(linesOf(options)).toEqual([{ text }]);
});

test('the hint on the task mode depends on the robot', () => {
  const tip = (robotType?: 'Z7Ozi') =>
    linesOf({ message: 'Start?', taskMode: VACUUMING, robotType })[1];
  // The mode's label is translated first, without parameters, so it ends in "", which the outer
  // JSON then escapes.
  const text = 't_reach_tip_q7_vacuum{"value":"t_vacuuming\\"\\""}';
  expect(tip()).toEqual({ text, tone: 'secondary' });
  expect(tip('Z7Ozi')?.text).toMatch(/^t_reach_tip_vacuum{/);
});
