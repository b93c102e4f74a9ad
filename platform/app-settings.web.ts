import { standIns } from './stand-ins';

export const openAppSettings = async (): Promise<void> => {
  standIns.settingsVisits++;
};
