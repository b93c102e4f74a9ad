/*
 * Runs the shared device check with the robot type fixed to Q9_MINI.
 */
import { DeviceCheckScreen } from '@/components/device-check/DeviceCheckScreen';
import { ROBOT_TYPES } from '@/config/robots/models';

export default function R9ArovDeviceCheckScreen() {
  return <DeviceCheckScreen robotType={ROBOT_TYPES.Q9_MINI} />;
}
