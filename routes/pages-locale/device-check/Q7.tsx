/*
 * Runs the shared device check with the robot type fixed to Q7.
 */
import { DeviceCheckScreen } from '@/components/device-check/DeviceCheckScreen';
import { ROBOT_TYPES } from '@/config/robots/models';

export default function Q7DeviceCheckScreen() {
  return <DeviceCheckScreen robotType={ROBOT_TYPES.Q7} />;
}
