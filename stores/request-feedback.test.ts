/*
 * Checks where a failed request gets told: in the alert, or in a toast while the alert holds a
 * question or a stop button must stay in reach. Both tests share the alert and toast stores, so
 * the second first empties what the first has left.
 */
import { TransportError } from '@/lib/http';
import { confirmAppAlert, hideAppAlert, useAppAlertStore } from './feedback/alert';
import { dismissAppToastV2, keepStopFree, useToastV2Store } from './feedback/toasts';
import { showFailure, showUnanswered } from './request-feedback';

const alert = () => useAppAlertStore.getState().currentAlert?.message;

test('a request that fails leaves an open question, and a toast tells of it', async () => {
  const answer = confirmAppAlert({ message: 'Delete?' });
  showUnanswered(new TransportError('timeout', 'late'));
  expect(alert()).toBe('Delete?');
  const [toast] = useToastV2Store.getState().toasts;
  hideAppAlert();
  await expect(answer).resolves.toBe(false);
  // With the question gone, the same error reaches the alert, and both wordings can be compared.
  showUnanswered(new TransportError('timeout', 'late'));
  expect(alert()).toBe(toast?.title);
});

test('no request that fails or is refused covers a button that stops a robot', () => {
  dismissAppToastV2();
  hideAppAlert();
  const end = keepStopFree();
  showUnanswered(new TransportError('timeout', 'late'));
  showFailure('No such map');
  expect([alert(), useToastV2Store.getState().toasts.length]).toEqual([undefined, 2]);
  end();
  showFailure('No such map');
  expect(alert()).toBe('No such map');
});
