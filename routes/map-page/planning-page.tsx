/*
 * Opens the shared planning page with the cloud mode; robot-mode has its own route.
 */
import { cloudPlanning } from '@/components/planning-page/cloud-mode';
import { PlanningPageScreen } from '@/components/planning-page/PlanningPageScreen';

export default function CloudPlanningPage() {
  return <PlanningPageScreen mode={cloudPlanning} />;
}
