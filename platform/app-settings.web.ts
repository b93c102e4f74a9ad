import { standIns } from './stand-ins';

export const openAppSettings = async (): Promise<void> => {
  standIns.settingsVisits++;
};

/** He is back at once. */
export const visitAppSettings = openAppSettings;
