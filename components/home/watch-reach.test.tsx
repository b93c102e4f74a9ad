/*
 * Drives watchReach with emitted socket events and fake time, then reads the robot state back from
 * the local store. The steps build on one another: an 'open' must clear the fired timer before the
 * next 'close' can arm a new one.
 */
import { Realtime_WS } from '@/api-locale/realtime';
import { useLocaleRobotStore } from '@/stores/locale';
import { watchReach } from './watch-reach';

test('a short gap in the connection says nothing of the robot; each long one does', () => {
  jest.useFakeTimers();
  const stopWatching = watchReach();
  const { updateRobotRealtime } = useLocaleRobotStore.getState();
  const stateAfter = (event: string, ms: number) => {
    Realtime_WS.emit(event);
    jest.advanceTimersByTime(ms);
    return useLocaleRobotStore.getState().realtime.robotState;
  };
  // One that has not reported yet, too. Nobody has heard it by that.
  useLocaleRobotStore.setState({ heardIn: -1 });
  expect(stateAfter('close', 6000)).toBe(0);
  expect(useLocaleRobotStore.getState().meta.rawRealtime).not.toBeNull();
  expect(useLocaleRobotStore.getState().heardIn).toBe(-1);
  Realtime_WS.emit('open');
  for (const _ of ['first', 'second']) {
    updateRobotRealtime({ robotState: 2 });
    expect([stateAfter('close', 5000), stateAfter('open', 5000)]).toEqual([2, 2]);
    // The second 'close' must not restart the wait: 3000 and 3000 add up to 6000 and pass the gap,
    // while the 5000 above did not.
    expect([stateAfter('close', 3000), stateAfter('close', 3000)]).toEqual([2, 0]);
    Realtime_WS.emit('open');
  }
  stopWatching();
});
