import type { LocalRobotInfo } from '@/api-locale/robot';
import type { RobotHardwareConfig } from '@/config/robots/hardware';
import { getCurrentRobotModel, initRobotConfigManage, productCodeOf } from '@/config/robots/models';
import { wordsOf } from '@/lib/values';
import { useMapRetouchStore } from '@/stores/retouch-store';
import { useBaseStation } from './base-station-store';
import { useLocaleRobotStore } from './robot-store';
import { forgetTask } from './running-plan';

/**
 * From now on the app offers what this hardware can do. Where it tells no model, the robot's serial number
 * does, which has to be known by then.
 */
export function takeHardware(hardware: RobotHardwareConfig | null | undefined) {
  const { baseInfo, setProductCode, setRobotBaseInfo } = useLocaleRobotStore.getState();
  const productCode = String(hardware?.productCode || productCodeOf(baseInfo.robotBatch));
  initRobotConfigManage({ ...hardware, productCode });
  setProductCode(productCode);
  setRobotBaseInfo({ robotModel: getCurrentRobotModel() });
}

/** Ends what the stores say of a robot. The next one does not report all of it anew. */
export function forgetRobot() {
  useLocaleRobotStore.getState().resetRobotRealtime();
  useLocaleRobotStore.getState().setRobotBaseInfo({ robotName: '' });
  forgetTask();
  useBaseStation.getState().reset();
  useMapRetouchStore.getState().resetMapRetouchingData();
}

/** Which robot answers. */
export function takeRobotInfo(info: LocalRobotInfo | null | undefined) {
  const { baseInfo, setRobotBaseInfo } = useLocaleRobotStore.getState();
  const robotBatch = info?.robotBatch ?? '';
  if (robotBatch !== baseInfo.robotBatch) {
    forgetRobot();
    setRobotBaseInfo({ mapId: '', mapName: '', returnMapId: '', floorNum: '' });
  }
  setRobotBaseInfo({
    robotBatch,
    robotId: info?.robotId ?? '',
    robotName: info?.robotName ?? '',
    robotMapId: wordsOf(info?.map?.mapId),
    robotMapName: info?.map?.mapName ?? '',
    robotType: info?.robotType ?? 0,
    identifyTriangle: info?.identifyTriangle ?? true,
  });
}
