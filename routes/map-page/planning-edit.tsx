/*
 * Opens the shared plan editor with the cloud mode; robot-mode has its own route.
 */
import { cloudPlanEdit } from '@/components/planning-edit/cloud-mode';
import { PlanningEditScreen } from '@/components/planning-edit/PlanningEditScreen';

export default function CloudPlanningEditScreen() {
  return <PlanningEditScreen mode={cloudPlanEdit} />;
}
