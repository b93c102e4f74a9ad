/*
 * Opens the shared planning page with the robot mode; cloud-mode has its own route.
 */
import { PlanningPageScreen } from '@/components/planning-page/PlanningPageScreen';
import { robotPlanning } from '@/components/planning-page/robot-mode';

export default function RobotPlanningPage() {
  return <PlanningPageScreen mode={robotPlanning} />;
}
