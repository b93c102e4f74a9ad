import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react';
import { create } from 'zustand';
import { isRobotOfflineState } from '@/config/robot-states';
import type { LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';
import { useRobotStore } from '@/stores';
import { useLocaleRobotStore } from '@/stores/locale';

interface Reports {
  subscribe(listener: () => void): () => void;
  read(robotId: string): boolean | undefined;
}

const REPORTS: Record<LiveOverlayScope, Reports> = {
  cloud: {
    subscribe: (listener) => useRobotStore.subscribe(listener),
    read(robotId) {
      const { robotInfo } = useRobotStore.getState();
      if (robotInfo?.id !== robotId || isRobotOfflineState(robotInfo.robotStatus)) return;
      return robotInfo.mapRecording === true;
    },
  },
  locale: {
    subscribe: (listener) => useLocaleRobotStore.subscribe(listener),
    read: () => useLocaleRobotStore.getState().realtime.mapRecording,
  },
};

/**
 * Whether the robot reports that it records a map; over the fleet server nothing while it is out of
 * reach, or another one is the current one.
 */
export function useMapReport(scope: LiveOverlayScope, robotId: string) {
  const { subscribe, read } = REPORTS[scope];
  return useSyncExternalStore(subscribe, () => read(robotId));
}

/** Calls back when the robot has recorded a map and does so no more: only then its list may have it. */
export function useMapRecorded(scope: LiveOverlayScope, robotId: string, onEnd: () => void) {
  const report = useMapReport(scope, robotId);
  const last = useRef(report);
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    if (report === undefined) return;
    if (last.current && !report) end();
    last.current = report;
  }, [report]);
}

/** So long a robot may save a map, in ms: later its recording counts as one that goes on. */
const SAVING_TIME = 60_000;

/** The robot that was told to end a recording, and still reports it. */
const useSaving = create(() => ({ robotId: null as string | null }));

/** The robot has agreed to end its recording. */
export function awaitMap(scope: LiveOverlayScope, robotId: string) {
  const { subscribe, read } = REPORTS[scope];
  if (read(robotId) === false) return;
  const end = () => {
    stopListening();
    clearTimeout(timer);
    useSaving.setState({ robotId: null });
  };
  const stopListening = subscribe(() => {
    if (read(robotId) === false) end();
  });
  const timer = setTimeout(end, SAVING_TIME);
  useSaving.setState({ robotId });
}

/** Whether a recording is over for its user, while the robot still saves the map. */
export const useIsSavingMap = (robotId: string) =>
  useSaving((saving) => saving.robotId === robotId);

/** Whether a recording runs that its user can go on with. */
export const isRecordingMap = (scope: LiveOverlayScope, robotId: string) =>
  REPORTS[scope].read(robotId) === true && useSaving.getState().robotId !== robotId;
