import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { isTask, type TaskRecord } from '@/api/task';
import { dataOf } from '@/components/page/answers';
import { type Load, type LoadStatus, useLoad } from '@/components/page/use-load';
import { hasNoAnswer } from '@/lib/http';
import { logFailure } from '@/lib/log';
import { toSafeNumber, wordsOf } from '@/lib/values';
import type { QueueMode, QueueRobot } from './mode';
import { resolveSpeedUpperBound } from './queue-jobs';
import type { QueueMap } from './scene-modes';

/** What the editor begins with. */
export interface LoadedQueue {
  record: TaskRecord;
  maps: QueueMap[];
  /** The highest speed of a job, m/s. */
  maxSpeed: number;
}

export async function getTask(mode: QueueMode, taskId: string): Promise<TaskRecord> {
  const record = await dataOf(mode.getTask(taskId));
  if (!isTask(record)) throw new Error('The task has no record');
  return record;
}

/** The robot's own highest speed; 0 when it tells none, as older ones that don't know the question. */
async function getSpeed(mode: QueueMode, robot: QueueRobot) {
  try {
    return toSafeNumber((await mode.getSpeed(robot)).data?.trajOptMaxVel);
  } catch (error) {
    if (hasNoAnswer(error)) throw error;
    logFailure('[task-queue]', error);
    return 0;
  }
}

/** Gives what a request has answered once, also to those who ask later. A failed one is sent anew. */
function useKept() {
  const kept = useRef(new Map<string, Promise<unknown>>());
  return useCallback(<T>(name: string, ask: () => Promise<T>): Promise<T> => {
    const known = kept.current.get(name) as Promise<T> | undefined;
    if (known) return known;
    const answer = ask();
    kept.current.set(name, answer);
    answer.catch(() => kept.current.delete(name));
    return answer;
  }, []);
}

/**
 * The task that is edited: the stored one, or without an id the new one that a timing editor has handed
 * over. Loaded once, whatever comes over the screen: a load would replace the user's queue. "empty":
 * there is none to edit.
 */
export function useQueueTask(
  mode: QueueMode,
  robot: QueueRobot,
  taskId: string,
): Load<LoadedQueue> {
  const [draft] = useState(() => (taskId ? null : mode.drafts.getState().draftTaskInfo));
  const keep = useKept();

  async function begin(): Promise<LoadedQueue> {
    const [record, maps, speed] = await Promise.all([
      draft ?? keep('task', () => getTask(mode, taskId)),
      keep('maps', () => mode.getMaps(robot)),
      keep('speed', () => getSpeed(mode, robot)),
    ]);
    return {
      record,
      maps: maps.map((map) => ({ ...map, id: wordsOf(map.id) })),
      maxSpeed: resolveSpeedUpperBound(speed),
    };
  }
  const ask = robot.robotId === '' ? undefined : begin;
  const load = useLoad(taskId || draft ? ask : null, [], { log: '[task-queue]' });
  useRetry(load, mode);
  return load;
}

/** Loads again what has failed, once the user or the connection is back. */
export function useRetry({ state, reload }: LoadStatus, mode: QueueMode) {
  const retry = useEffectEvent(() => {
    if (state === 'failed') reload();
  });
  useFocusEffect(useCallback(() => retry(), []));
  useEffect(() => mode.onReconnect(() => retry()), [mode]);
}
