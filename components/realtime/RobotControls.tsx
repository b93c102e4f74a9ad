/*
 * Shows what a robot can be told from its live map: the task buttons or, while it is driven by
 * hand, the joystick in their place, with a rail of tools beside them. The state from useTask
 * decides which buttons there are. A press passes a check for a command under way and, if it would
 * end a task, a question, before it is sent. The rail also works alone, with just the following of
 * the robot, for a robot that is only watched.
 */
import { useFocusEffect } from 'expo-router';
import { type ReactNode, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { RemoteControlTool } from '@/components/remote-control/RemoteControlTool';
import { RobotFollow } from '@/components/remote-control/RobotFollow';
import { addressee } from '@/components/robot/command';
import { robotNow } from '@/components/robot/known';
import { toolButtonLooks } from '@/components/widgets/ToolButton';
import type { LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { keepStopFree } from '@/stores/feedback/toasts';
import { CleanModeTool } from './CleanModeTool';
import type { RealtimeMode } from './mode';
import { RealtimeActionBar } from './RealtimeActionBar';
import {
  type RealtimeActionItem,
  type RealtimeActionKey,
  resolveRealtimeActionItems,
} from './task-actions';
import { useTask } from './use-task';

/** The robot's task, or the joystick in its place, and the tools at the edge of the map. */
export function RobotControls({ mode }: { mode: RealtimeMode }) {
  // Kept here because TaskActions is unmounted while the joystick is shown, and what the hook
  // holds would be lost with it.
  const task = useTask(mode);
  useFocusEffect(keepStopFree);
  return (
    <RemoteControlTool
      scope={mode.scope}
      buttonStyle={toolButtonLooks.button}
      activeButtonStyle={toolButtonLooks.on}
      disabledButtonStyle={toolButtonLooks.disabled}
      panelContainerStyle={StyleSheet.absoluteFill}
    >
      {({ remoteToggleButton, remotePanel }) => (
        <>
          {remotePanel ?? <TaskActions mode={mode} {...task} />}
          <ToolRail scope={mode.scope}>
            {remoteToggleButton}
            <CleanModeTool mode={mode} />
          </ToolRail>
        </>
      )}
    </RemoteControlTool>
  );
}

interface TaskActionsProps extends ReturnType<typeof useTask> {
  mode: RealtimeMode;
}

function TaskActions({ mode, state, isUnderWay, tell }: TaskActionsProps) {
  /** What was pressed last, until it can be pressed anew. */
  const [running, setRunning] = useState<RealtimeActionKey>();
  // Nobody waits for the answer of a robot that has done as told: it may have to stop.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the change ends that
  useLayoutEffect(() => setRunning(undefined), [state]);
  async function press({ key, labelKey }: RealtimeActionItem) {
    if (key === 'chargingPoint') return;
    if (isUnderWay(key)) return;
    // Taken before the question: the user may have another robot by the time of the answer, and
    // the yes is meant for this one.
    const to = addressee(mode.scope);
    const { sure, hasTask } = robotNow(mode.scope);
    // Old information cannot rule out a task, so it counts as having one. A robot surely without a
    // task goes to the charger unasked.
    const mayHaveTask = sure === 'old' || hasTask;
    const endsTask = key === 'stopClean' || (key === 'startCharge' && mayHaveTask);
    const question = {
      title: labelKey,
      message: 't_realtime_confirm_stop_task',
      danger: key === 'stopClean',
    };
    if (endsTask && !(await confirmAppAlert(question))) return;
    setRunning(key);
    await tell(to, key);
    // Another button may have been pressed during the wait. If a pause followed a slow return to
    // the charger, the mark is now the pause's and has to stay.
    setRunning((last) => (last === key ? undefined : last));
  }
  return (
    <RealtimeActionBar
      items={resolveRealtimeActionItems(state)}
      running={running}
      onPressAction={press}
    />
  );
}

/** At the right edge of the map. */
export const ToolRail = ({
  scope,
  children,
}: {
  scope: LiveOverlayScope;
  children?: ReactNode;
}) => (
  <View style={styles.rail}>
    <RobotFollow scope={scope} />
    {children}
  </View>
);

const styles = StyleSheet.create({
  rail: {
    position: 'absolute',
    top: 0,
    right: 12,
    bottom: 0,
    justifyContent: 'center',
    gap: 10,
    pointerEvents: 'box-none',
  },
});
