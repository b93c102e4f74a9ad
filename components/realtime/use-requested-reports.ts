/*
 * Keeps the stored robot fresh while its screen has the focus. It asks at once, then again after
 * five seconds in which the stored record hasn't changed; each change restarts that wait, and the
 * background suspends it.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { getDeviceUseStatusApi } from '@/api/device';
import { dataOf } from '@/components/page/answers';
import { logFailure } from '@/lib/log';
import { onForeground } from '@/platform/foreground';
import { useRobotStore } from '@/stores';

/** Milliseconds without a report. */
const PATIENCE = 5000;

/** A server may report a robot to its user alone: whoever only looks at it asks for each report. */
export function useRequestedReports(robotId: string) {
  useFocusEffect(
    useCallback(() => {
      if (!robotId) return;
      const known = () => useRobotStore.getState().robotInfo;
      let isInFront = true;
      let timer: ReturnType<typeof setTimeout>;
      const wait = () => {
        clearTimeout(timer);
        if (isInFront) timer = setTimeout(ask, PATIENCE);
      };
      const ask = async () => {
        const before = known();
        try {
          const robot = await dataOf(getDeviceUseStatusApi({ robotId }, { silent: true }));
          // What has come by itself meanwhile is newer.
          const isNewest = isInFront && known() === before;
          if (isNewest && robot?.id === robotId) useRobotStore.getState().SET_ROBOT_INFO(robot);
        } catch (error) {
          logFailure('[realtime]', error);
        }
        // Runs after a failure, too, so one lost answer doesn't end the asking.
        wait();
      };
      ask();
      const undo = [
        useRobotStore.subscribe((now, last) => now.robotInfo !== last.robotInfo && wait()),
        onForeground((inForeground) => {
          isInFront = inForeground;
          if (inForeground) ask();
          else clearTimeout(timer);
        }),
      ];
      return () => {
        // An answer still under way is then neither stored nor followed by a new timer, since both
        // depend on this flag.
        isInFront = false;
        clearTimeout(timer);
        for (const off of undo) off();
      };
    }, [robotId]),
  );
}
