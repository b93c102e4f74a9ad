import { TransportError } from '@/lib/http';
import { confirmAppAlert, hideAppAlert, useAppAlertStore } from './feedback/alert';
import { useToastV2Store } from './feedback/toasts';
import { showUnanswered } from './request-feedback';

const alert = () => useAppAlertStore.getState().currentAlert?.message;

test('a request that fails leaves an open question, and a toast tells of it', async () => {
  const answer = confirmAppAlert({ message: 'Delete?' });
  showUnanswered(new TransportError('timeout', 'late'));
  expect(alert()).toBe('Delete?');
  const [toast] = useToastV2Store.getState().toasts;
  hideAppAlert();
  await expect(answer).resolves.toBe(false);
  showUnanswered(new TransportError('timeout', 'late'));
  expect(alert()).toBe(toast?.title);
});
