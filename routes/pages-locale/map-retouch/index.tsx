/*
 * Opens the shared map retouching with the robot mode.
 */
import { MapRetouch } from '@/components/map-retouch/MapRetouch';
import { robotRetouch } from '@/components/map-retouch/robot-mode';

export default function MapRetouchScreen() {
  return <MapRetouch mode={robotRetouch} />;
}
