/*
 * Renders both slides of robot information in either mode and compares their texts, captions left
 * out. The robot's data goes into the stores first and comes back through the mode's report, so
 * each row covers the way from store to screen. The stores outlive a row, so a fleet row
 * overwrites the robot and a local one begins with a reset.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { useRobotStore } from '@/stores';
import { useLocaleRobotStore, useTaskStatusStorage } from '@/stores/locale';
import { cloudRealtime } from './cloud-mode';
import type { RealtimeMode } from './mode';
import { RealtimeInfoSection } from './RealtimeInfoSection';
import { robotRealtime } from './robot-mode';

/** All that the two slides say, but for the captions. */
function textsOf(mode: RealtimeMode, watchedId?: string) {
  render(<RealtimeInfoSection mode={mode} watchedId={watchedId} />);
  fireEvent(screen.root, 'layout', { nativeEvent: { layout: { width: 300 } } });
  const captions = ['Clean Water', 'Waste Water', 'Battery', 'Areas', 'Progress'];
  return screen
    .getAllByText(/./)
    .map((view) => view.props.children)
    .filter((text) => !captions.includes(text));
}

const cloudRobot = {
  id: '101',
  robotStatus: '2',
  freshWater: 80,
  sewageWater: 99,
  battery: 8,
  haveTaskRunning: true,
  clean: { title: 'Hall', area: 12.34, percent: 40, reclean: 1 },
};
/**
 * Seven texts: the state, three levels, the title of the task, its area and its progress. The
 * re-cleaning badge makes an eighth when there is one.
 */
const unknown = ['--', '--', '--', '--', '--', '--', '--'];

test.each([
  [
    'at work',
    {},
    '101',
    ['Operating', 'High', 'High!', '8%', 'Hall', 'Re-cleaning', '12.3m²', '40%'],
  ],
  [
    'in a state that only the server knows',
    { robotStatus: 42, work_status: ' Updating ', haveTaskRunning: false },
    undefined,
    ['Updating', 'High', 'High!', '8%', 'No task', '--', '--'],
  ],
  ['other than the watched one', {}, '102', unknown],
  ['that nobody knows', null, undefined, unknown],
])('over the fleet server, a robot %s', (_, changes, watchedId, texts) => {
  // A row with null leaves the store without a robot, while an empty object keeps the robot as it
  // is above.
  useRobotStore.getState().SET_ROBOT_INFO(changes && { ...cloudRobot, ...changes });
  expect(textsOf(cloudRealtime, watchedId)).toEqual(texts);
});

test.each([
  ['', '', ['No task', '0m²', '0%']],
  ['T1', ' ', ['T1', '0m²', '0%']],
  ['T1', 'Hall', ['Hall', '0m²', '0%']],
])('on its own network, a robot with the task "%s" called "%s"', (taskId, taskCode, texts) => {
  useLocaleRobotStore.getState().resetRobotRealtime();
  expect(textsOf(robotRealtime)).toEqual(unknown);
  // No waste water is given, which reads Low, while 30 of clean water reads Medium.
  const status = { robotState: 42, chassisStatus: { batteryPercent: 50, freshWater: 30 } };
  useLocaleRobotStore.getState().updateRobotRealtime({ ...status, rawRealtime: status });
  useTaskStatusStorage.getState().updateTaskStatus({ taskId, taskCode });
  expect(textsOf(robotRealtime)).toEqual(['Unknown status', 'Medium', 'Low', '50%', ...texts]);
  // The outer state 0 prevails over the 2 in the raw report, and the rest turns to dashes.
  const outOfReach = { robotState: 0, rawRealtime: { robotState: 2 } };
  useLocaleRobotStore.getState().updateRobotRealtime(outOfReach);
  expect(textsOf(robotRealtime)).toEqual(['Offline', ...unknown.slice(1)]);
});
