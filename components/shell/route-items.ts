import type { CloudMapRecord } from '@/api/map';

// What some screens read of the record that they are opened with, by `writeRecordParam`.

/** `item` of "/all-device/device-info". */
export interface DeviceInfoRouteItem {
  /** The robot's id on the fleet server. */
  deviceId?: string;
  /** Its serial number. */
  deviceSN?: string;
  /** 1: it is the user's current robot. */
  useStatus?: number;
}

/** `item` of "/realtime/userMap". */
export interface UserMapRouteItem {
  robotInfo: { robotId: string; id: string; name: string };
  /** The robot's current map; without one it has a name alone, which is "". */
  mapInfo: Partial<CloudMapRecord> & { name: string };
}
