/*
 * Waits until the home is shown and the robot has reported a language, lets things settle, and
 * then sends the app's language if the robot's differs. Failures are logged and not retried here.
 */
import { useEffect } from 'react';
import { setLanguage } from '@/api-locale/robot';
import { addressee, command } from '@/components/robot/command';
import { ROBOT_MODULE_TYPES } from '@/config/robot-states';
import { logFailure } from '@/lib/log';
import { useAppTranslation } from '@/locales';
import { useLocaleRobotStore } from '@/stores/locale';
import { SETTLING_MS } from './NetworkPromptEffect';
import { normalizeRobotLanguage } from './robot-language';

/** Makes the robot speak the app's language, where it knows it. */
export function useRobotLanguage(isShown: boolean) {
  const { currentLanguage } = useAppTranslation();
  const serial = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch);
  // Only whether: another phone may tell it another one later.
  const isTold = useLocaleRobotStore(({ meta }) => !!meta.extraRealtime.robotLanguage);

  useEffect(() => {
    if (!isShown || !serial || !isTold) return;
    // Any change of these values starts the wait again, so of several quick language changes just
    // the last is sent.
    const timer = setTimeout(follow, SETTLING_MS, currentLanguage);
    return () => clearTimeout(timer);
  }, [isShown, serial, isTold, currentLanguage]);
}

function follow(appLanguage: string) {
  // Read when the timer fires, since the robot may have reported another language during the wait.
  const { robotLanguage } = useLocaleRobotStore.getState().meta.extraRealtime;
  const wanted = normalizeRobotLanguage(appLanguage);
  if (!wanted || typeof robotLanguage !== 'string' || !robotLanguage) return;
  // Both sides are normalized, so a robot that reports "JA" is not sent "ja_JP".
  if (normalizeRobotLanguage(robotLanguage) === wanted) return;
  const language = { moduleType: ROBOT_MODULE_TYPES.ROBOT_CONFIG, currentLanguage: wanted };
  command(addressee('locale'), 'set', (order) => setLanguage(language, order)).catch((error) =>
    logFailure('Failed to tell the robot the language:', error),
  );
}
