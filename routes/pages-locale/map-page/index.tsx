/*
 * Opens the shared map page with the robot mode.
 */
import { MapPage } from '@/components/map-page/MapPage';
import { robotMapPage } from '@/components/map-page/robot-mode';

export default function MapPageScreen() {
  return <MapPage mode={robotMapPage} />;
}
