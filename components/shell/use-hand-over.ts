import { type Href, router, useNavigation } from 'expo-router';
import { useRoute } from 'expo-router/react-navigation';
import { useCallback, useState } from 'react';
import { logFailure } from '@/lib/log';
import { pause } from '@/lib/pause';
import { type ConfirmRequest, confirmAppAlert } from '@/stores/feedback/alert';

/** Asks the user yes or no; once the hand-over has ended, the answer is no without a question. */
export type Ask = (question: ConfirmRequest) => Promise<boolean>;

/** An address to open, or a function that opens a screen or a window by itself. */
type LastStep = Href | (() => void);

/** What comes before the last step; gives that step, or nothing when all ends here. */
type FirstSteps = (ask: Ask) => Promise<LastStep | undefined>;

/** Each screen's own one, by the key of its route. */
const running = new Map<string, object>();

/**
 * For every press that leads to another screen: `const [handOver, busy] = useHandOver();`, then
 * `handOver('/setting')`, or with what has to come first:
 *
 *     handOver(async (ask) => {
 *       if (await isTasking(map)) return void showAppInfoToastV2(t('t_is_working_message'));
 *       if (await ask({ message: 't_app_alert_default_message' })) return '/map-page/record-map';
 *     });
 *
 * A screen takes one press at a time, whichever of its parts calls this. Another screen that covers
 * it ends the hand-over for good. What must not happen then, like keeping a record for the screen to
 * open, belongs to the last step: `return () => { setPlan(plan); router.push('/plan-edit'); };`.
 */
export function useHandOver(): [handOver: (to: Href | FirstSteps) => Promise<void>, busy: boolean] {
  const navigation = useNavigation();
  const screen = useRoute().key;
  const [busy, setBusy] = useState(false);

  const handOver = useCallback(
    async (to: Href | FirstSteps) => {
      if (running.has(screen) || !navigation.isFocused()) return;
      const self = {};
      running.set(screen, self);
      const goesOn = () => running.get(screen) === self && navigation.isFocused();
      const end = () => {
        stopListening();
        if (running.get(screen) !== self) return;
        running.delete(screen);
        setBusy(false);
      };
      const stopListening = navigation.addListener('blur', end);

      try {
        let lastStep: Awaited<ReturnType<FirstSteps>>;
        if (typeof to === 'function') {
          setBusy(true);
          lastStep = await to(async (question) => goesOn() && confirmAppAlert(question));
        } else lastStep = to;
        if (!lastStep || !goesOn()) return;
        if (typeof lastStep === 'function') lastStep();
        else router.push(lastStep);
        // The router moves a moment later. It may also stay: then the next press counts again.
        await pause();
      } catch (error) {
        logFailure('[hand-over]', error);
      } finally {
        end();
      }
    },
    [navigation, screen],
  );
  return [handOver, busy];
}
