import { getRobotParam, ROBOT_MODULE_TYPES } from '@/api-locale/robot';
import { logFailure } from '@/lib/log';
import { wordsOf } from '@/lib/values';
import { useLocaleRobotStore } from './robot-store';

/** Asks the robot which map it returns to. Without a good answer the store keeps what it knows. */
export async function loadReturnMap() {
  const asked = useLocaleRobotStore.getState().baseInfo;
  try {
    const { code, data } = await getRobotParam({ moduleType: ROBOT_MODULE_TYPES.ROBOT_CONFIG });
    const { baseInfo, setRobotBaseInfo } = useLocaleRobotStore.getState();
    const isOutdated =
      baseInfo.robotBatch !== asked.robotBatch || baseInfo.returnMapId !== asked.returnMapId;
    if (code !== 200 || isOutdated) return;
    setRobotBaseInfo({ returnMapId: wordsOf(data?.returnMap) });
  } catch (error) {
    logFailure('[return-map]', error);
  }
}
