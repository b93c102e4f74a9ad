/*
 * Checks that `useAppTranslation` keeps its record between renders and replaces it when the
 * language changes.
 */
import { act, renderHook } from '@testing-library/react-native';
import { composedKey, i18n, useAppTranslation } from '.';

const SAMPLE = composedKey('t_sample');

test('a component is drawn again in the new language, and only then gets a new record', async () => {
  i18n.addResource('en_US', 'translation', 't_sample', 'Hall {name}');
  i18n.addResource('ru_RU', 'translation', 't_sample', 'Зал {name}');
  const { result, rerender } = renderHook(useAppTranslation);
  const first = result.current;
  rerender({});
  expect(result.current).toBe(first);
  expect([first.currentLanguage, first.t(SAMPLE, { name: 2 })]).toEqual(['en_US', 'Hall 2']);

  // `act` waits for the change and the render it causes; without it, `result.current` could still
  // be the English record.
  await act(() => first.changeLanguage('ru_RU'));
  const { currentLanguage, t } = result.current;
  expect([currentLanguage, t(SAMPLE, { name: 2 })]).toEqual(['ru_RU', 'Зал 2']);
  // `lng` applies to this one lookup; the language stays Russian.
  expect(t(SAMPLE, { name: 2, lng: 'en_US' })).toBe('Hall 2');
});
