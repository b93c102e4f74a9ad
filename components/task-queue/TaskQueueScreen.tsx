/*
 * Shows the queue of the task that the route names, for the fleet server or for a robot itself,
 * whichever `mode` stands for. The route's id and the robot go into `useQueueTask`, whose answer
 * picks the view: the editor once there is data, else a bar with the state of the load. An empty
 * load shows nothing and leads back to the list.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect } from 'react';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useInFront } from '@/components/shell/use-in-front';
import { colors } from '@/components/theme/colors';
import { normalizeRouteParam } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import type { QueueMode } from './mode';
import { QueueEditor } from './QueueEditor';
import { useQueueTask } from './use-queue-task';

/** Which plans a task runs: of which maps, in which order, how often, and how thoroughly. */
export function TaskQueueScreen({ mode }: { mode: QueueMode }) {
  const { t } = useAppTranslation();
  const taskId = normalizeRouteParam(useLocalSearchParams().taskId);
  // A hook behind a property, so it has to run on each render, before the early return.
  const robot = mode.useRobot();
  const load = useQueueTask(mode, robot, taskId);
  const isNothing = load.state === 'empty';

  const inFront = useInFront();
  // Navigation is a side effect and must not happen while rendering. The list comes up only if
  // `inFront` answers with a truthy value.
  useEffect(() => {
    if (isNothing) inFront().then((closes) => closes && router.dismissTo(mode.list));
  }, [isNothing, inFront, mode]);
  if (isNothing) return null;

  return (
    <CommonPage backgroundColor={colors.ground}>
      {/* Else a finger that moves the map leaves the page. */}
      <SwipeBack enabled={false} />
      {load.data ? (
        <QueueEditor mode={mode} robot={robot} loaded={load.data} routeId={taskId} />
      ) : (
        <>
          <NavBar title={t('t_queue_edit')} />
          <StatePanel of={load} />
        </>
      )}
    </CommonPage>
  );
}
