/*
 * Checks how turns of the switches and answers of the server are merged, as pure state changes
 * without a screen. The steps are curried, so a case reads as a sequence of events, which the
 * runner folds over `untold`, where both notices are on. The numbers are given by hand, which lets
 * a case deliver its answers out of order.
 */
import { answerTurn, BEGINNING, type Notices, shownNotices, turnNotice, untold } from './notices';

const both = (exceptionAlert: boolean, operationLog: boolean) => ({ exceptionAlert, operationLog });

type Step = (notices: Notices) => Notices;
const turn =
  (id: number, notice: 'exceptionAlert' | 'operationLog', on: boolean): Step =>
  (notices) =>
    turnNotice(notices, id, notice, on);
const answer =
  (id: number, told?: ReturnType<typeof both>): Step =>
  (notices) =>
    answerTurn(notices, id, told);

const alarmsOff = turn(1, 'exceptionAlert', false);
const logsOff = turn(2, 'operationLog', false);

// In the last case answer 2 sets `toldBy` to 2 and leaves turn 1 open. Answer 1 then only closes
// its turn, since 1 is below 2, and answer 0 changes nothing, so both stay off.
test.each<[string, Step[], ReturnType<typeof both>]>([
  ['a turn shows at once', [alarmsOff], both(false, true)],
  ['a refused turn goes back', [alarmsOff, answer(1)], both(true, true)],
  [
    'a refused turn goes back to what the server has, not to where the page began',
    [answer(BEGINNING, both(false, false)), turn(1, 'exceptionAlert', true), answer(1)],
    both(false, false),
  ],
  [
    'the first look may come after a turn',
    [alarmsOff, answer(0, both(true, false))],
    both(false, false),
  ],
  [
    'an answer sets the other switch too',
    [alarmsOff, answer(1, both(false, false))],
    both(false, false),
  ],
  [
    'the answer to an earlier turn leaves a later one alone',
    [alarmsOff, logsOff, answer(1, both(false, true))],
    both(false, false),
  ],
  [
    'a refusal leaves a later turn of the same switch alone',
    [alarmsOff, turn(2, 'exceptionAlert', true), turn(3, 'exceptionAlert', false), answer(1)],
    both(false, true),
  ],
  [
    'an overtaken answer tells nothing',
    [
      alarmsOff,
      logsOff,
      answer(2, both(false, false)),
      answer(1, both(false, true)),
      answer(0, both(true, true)),
    ],
    both(false, false),
  ],
])('%s', (_, steps, shown) => {
  expect(shownNotices(steps.reduce((notices, step) => step(notices), untold))).toEqual(shown);
});
