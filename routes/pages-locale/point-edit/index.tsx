/*
 * Opens the shared point editor in robot mode, passed as a prop.
 */
import { PointEditScreen } from '@/components/point-edit/PointEditScreen';
import { robotPointEdit } from '@/components/point-edit/robot-mode';

export default function RobotPointEditScreen() {
  return <PointEditScreen mode={robotPointEdit} />;
}
