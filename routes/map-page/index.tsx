/*
 * Opens the shared map page with the cloud mode.
 */
import { cloudMapPage } from '@/components/map-page/cloud-mode';
import { MapPage } from '@/components/map-page/MapPage';

export default function MapPageScreen() {
  return <MapPage mode={cloudMapPage} />;
}
