import { getDeviceUseStatusApi } from '@/api/device';
import { Realtime_WS } from '@/api/realtime';
import { dataOf } from '@/components/page/answers';
import { isRobotOfflineState } from '@/config/robot-states';
import { useRobotStore, useUserStore } from '@/stores';
import { type RobotRecord, readRobot } from '@/stores/robot-store';

/** Whether no colleague can have taken the robot without a word, since frames were missed. */
export const isHeardOf = () => useRobotStore.getState().heardIn === Realtime_WS.gaps;

/** Whether another user, or another robot, has come in between. */
function watchHolder() {
  const { token } = useUserStore.getState();
  const { usedRobotId } = useRobotStore.getState();
  return () =>
    useUserStore.getState().token !== token || useRobotStore.getState().usedRobotId !== usedRobotId;
}

interface HearOptions {
  silent: boolean;
  /** The answer counts no more. */
  isOver?: () => boolean;
  /** The user sees that he has no robot. */
  showsNone?: () => boolean;
}

/**
 * Asks the server which robot the user has, and tells the app what no frame has told. Gives nothing once
 * `isOver`, or when the user hears only now that somebody else has taken the robot.
 */
export async function hearOfRobot({
  silent,
  isOver = watchHolder(),
  showsNone = () => false,
}: HearOptions): Promise<RobotRecord | null | undefined> {
  const { gaps } = Realtime_WS;
  const heldId = useRobotStore.getState().usedRobotId;
  const data = await dataOf(getDeviceUseStatusApi({}, { silent }));
  if (isOver()) return;
  const robot = data?.id ? readRobot(data) : null;
  const store = useRobotStore.getState();
  if (!robot && heldId && heldId === store.usedRobotId) {
    store.loseRobot();
    // It may have been a colleague's for long: whatever closes now asks before it tells the robot anything.
    useRobotStore.setState({ heardIn: -1 });
    if (showsNone()) return null;
    Realtime_WS.emit('deviceLoginOut', {});
    return;
  }
  // No frame will tell of one that is out of reach, nor of any where the network blocks these.
  const isUntold = !store.robotInfo || !Realtime_WS.connected || !isHeardOf();
  if (robot && (isUntold || isRobotOfflineState(robot.robotStatus))) {
    store.SET_ROBOT_INFO(robot);
    useRobotStore.setState({ heardIn: gaps });
  }
  return robot;
}
