import { pressBack, pushBackHandler } from './back';

test('the back key goes to alert, sheet and route in turn, the newest first', () => {
  const heard: string[] = [];
  const handler =
    (name: string, uses = true) =>
    () => {
      heard.push(name);
      return uses;
    };
  const closeAlert = pushBackHandler('alert', handler('alert'));
  pushBackHandler('route', handler('route'));
  const closeSheet = pushBackHandler('sheet', handler('sheet'));
  const closeUpperSheet = pushBackHandler('sheet', handler('upper sheet'));
  for (const close of [closeAlert, closeUpperSheet, closeSheet]) {
    pressBack();
    close();
  }
  pushBackHandler('route', handler('passes', false));

  expect(pressBack()).toBe(true);
  expect(heard).toEqual(['alert', 'upper sheet', 'sheet', 'passes', 'route']);
});
