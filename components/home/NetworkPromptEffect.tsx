import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAppCover } from '@/components/page/use-app-cover';
import { useHandOver } from '@/components/shell/use-hand-over';
import { useLocaleRobotStore } from '@/stores/locale';
import { markNetworkPromptShown, readRobotUsageRecords } from '@/stores/locale/usage-records';
import { NetworkDisconnectedPromptContent } from './NetworkDisconnectedPromptContent';

/** A robot that has just been reached takes this long to report all of itself. */
export const SETTLING_MS = 2000;

/**
 * Offers the network settings of a robot that reports no internet: once a visit, and never again to
 * whoever wants to hear no more of it. Until it is known, the home is covered for a moment.
 */
export function NetworkPromptEffect({ isShown }: { isShown: boolean }) {
  const serial = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch);
  const link = useLocaleRobotStore(({ realtime }) => realtime.wifiStatusVo?.linkInternet);
  const isOnline = !!link;
  /** Not before the robot has reported, and some never tell. */
  const isTold = link !== undefined && link !== null;
  const isInFront = useIsFocused();
  const [handOver] = useHandOver();
  const [stage, setStage] = useState<'settling' | 'due' | 'done'>('settling');
  const asked = useRef('');
  const isReached = isShown && serial !== '';

  // biome-ignore lint/correctness/useExhaustiveDependencies: another robot begins anew
  useEffect(() => {
    setStage('settling');
    if (!isReached) return;
    const timer = setTimeout(setStage, SETTLING_MS, 'due');
    return () => clearTimeout(timer);
  }, [isReached, serial]);

  useAppCover(isReached && stage === 'settling' && !isOnline);

  const offerSettings = useEffectEvent(() =>
    handOver(async (ask) => {
      const records = await readRobotUsageRecords();
      if (records[serial]?.hasPromptedNetworkConnect) return;
      let hearsNoMore = false;
      const opens = await ask({
        title: 't_tip',
        tone: 'feature',
        messageNode: (
          <NetworkDisconnectedPromptContent
            onDontRemind={() => {
              hearsNoMore = true;
            }}
          />
        ),
      });
      if (hearsNoMore) markNetworkPromptShown(serial);
      if (opens) return '/pages-locale/advanced-setting?section=network';
    }),
  );

  const isDue = isReached && isInFront && stage === 'due' && isTold;
  useEffect(() => {
    if (!isDue) return;
    setStage('done');
    if (isOnline || asked.current === serial) return;
    asked.current = serial;
    offerSettings();
  }, [isDue, isOnline, serial]);

  return null;
}
