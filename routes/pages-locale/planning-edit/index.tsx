/*
 * Opens the shared plan editor with the robot mode; cloud-mode has its own route.
 */
import { PlanningEditScreen } from '@/components/planning-edit/PlanningEditScreen';
import { robotPlanEdit } from '@/components/planning-edit/robot-mode';

export default function RobotPlanningEditScreen() {
  return <PlanningEditScreen mode={robotPlanEdit} />;
}
