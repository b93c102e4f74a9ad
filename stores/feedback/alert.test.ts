/*
 * Drives the alert store through its exported functions and pins down how an alert may end: a
 * press runs that button's handler, while hiding or replacing the alert runs its `onDismiss`. All
 * tests share one module-level store, so it is put back to its initial state before each.
 */
import {
  confirmAppAlert,
  hideAppAlert,
  pressAlertAction,
  showAppAlert,
  useAppAlertStore,
} from './alert';

const shown = () => useAppAlertStore.getState().currentAlert;
const press = (key: string) => {
  const alert = shown()!;
  return pressAlertAction(alert, alert.actions!.find((action) => action.key === key)!);
};

beforeEach(() => useAppAlertStore.setState(useAppAlertStore.getInitialState(), true));

test('a press hides the alert, then runs its handler once, which may raise the next alert', () => {
  const next = { title: 'next' };
  const onPress = jest.fn(() => showAppAlert(next));
  const onDismiss = jest.fn();
  const alert = { actions: [{ key: 'go', label: 'Go', onPress }], onDismiss };
  showAppAlert(alert);

  pressAlertAction(alert, alert.actions[0]!);
  // The first press ran its handler at once, so `next` is current by now and the identity check in
  // `pressAlertAction` turns this press away.
  pressAlertAction(alert, alert.actions[0]!);

  expect(onPress).toHaveBeenCalledTimes(1);
  expect(onDismiss).not.toHaveBeenCalled();
  expect(shown()).toBe(next);
});

test('an alert that goes without a press says so once, whether hidden or replaced', () => {
  const gone: string[] = [];
  showAppAlert({ onDismiss: () => gone.push('first') });
  showAppAlert({ onDismiss: () => gone.push('second') });
  expect(gone).toEqual(['first']);
  hideAppAlert();
  hideAppAlert();
  expect(gone).toEqual(['first', 'second']);
  expect(useAppAlertStore.getState()).toMatchObject({ visible: false, currentAlert: null });
});

test.each([
  ['the confirm button', () => press('confirm'), true],
  ['the cancel button', () => press('cancel'), false],
  ['back key or change of route', hideAppAlert, false],
  ['a newer alert', () => showAppAlert({}), false],
])('a question ended by %s answers %s', async (_, end, answer) => {
  // Not awaited yet: the alert is already up when this returns, but the promise settles only once
  // `end` runs.
  const question = confirmAppAlert({ message: 'Delete?' });
  end();
  await expect(question).resolves.toBe(answer);
});
