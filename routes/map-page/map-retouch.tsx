/*
 * Opens the shared map retouching with the cloud mode.
 */
import { cloudRetouch } from '@/components/map-retouch/cloud-mode';
import { MapRetouch } from '@/components/map-retouch/MapRetouch';

export default function MapRetouchScreen() {
  return <MapRetouch mode={cloudRetouch} />;
}
