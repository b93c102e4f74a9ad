/*
 * Runs the shared device check with the robot type fixed to Q7_PRO.
 */
import { DeviceCheckScreen } from '@/components/device-check/DeviceCheckScreen';
import { ROBOT_TYPES } from '@/config/robots/models';

export default function Z7OziDeviceCheckScreen() {
  return <DeviceCheckScreen robotType={ROBOT_TYPES.Q7_PRO} />;
}
