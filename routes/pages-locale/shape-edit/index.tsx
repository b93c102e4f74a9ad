/*
 * Opens the shared shape editor with the robot mode for zones.
 */
import { robotZoneEdit } from '@/components/shape-edit/robot-mode';
import { ShapeEditScreen } from '@/components/shape-edit/ShapeEditScreen';

export default function RobotShapeEditScreen() {
  return <ShapeEditScreen mode={robotZoneEdit} />;
}
