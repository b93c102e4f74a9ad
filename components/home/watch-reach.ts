import { Realtime_WS } from '@/api-locale/realtime';
import { SHORT_GAP } from '@/components/robot/known';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import { useLocaleRobotStore } from '@/stores/locale';

/** A robot that nobody hears is offline until its next status. Returns its own undo. */
export function watchReach(): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stop = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  const showOffline = () => {
    const { meta, updateRobotRealtime } = useLocaleRobotStore.getState();
    const offline = { robotState: ROBOT_STATE_CODE.ERROR };
    // One that has never told how it is has no state yet: this is its first.
    updateRobotRealtime({ ...offline, rawRealtime: meta.rawRealtime ?? offline });
  };
  const undo = [
    // Each vain attempt to open it again ends with one more.
    Realtime_WS.on('close', () => {
      timer ??= setTimeout(showOffline, SHORT_GAP);
    }),
    Realtime_WS.on('open', stop),
    stop,
  ];
  return () => {
    for (const off of undo) off();
  };
}
