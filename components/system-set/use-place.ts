import {
  getElevatorManufacturer,
  getElevatorManufacturerList,
  getTimeZoneList,
} from '@/api-locale/robot';
import { dataOf, listOf } from '@/components/page/answers';
import { type LoadStatus, useLoad } from '@/components/page/use-load';
import { logFailure } from '@/lib/log';
import type { SettingKey, SettingOption } from './settings';

const LOG = '[system-set]';

/** "" when the robot doesn't tell. */
const readTimeZone = async () => (await dataOf(getTimeZoneList()))?.current ?? '';
const readVendor = async () =>
  String((await dataOf(getElevatorManufacturer()))?.manufacturerId ?? '');
const readVendors = async (): Promise<SettingOption[]> =>
  (await listOf(getElevatorManufacturerList())).map(({ manufacturerId, manufacturerName }) => ({
    value: String(manufacturerId),
    label: manufacturerName || String(manufacturerId),
  }));

/** What the robot says now, or else this. */
async function heldNow(read: () => Promise<string>, otherwise: string) {
  try {
    return (await read()) || otherwise;
  } catch (error) {
    logFailure(LOG, error);
    return otherwise;
  }
}

/** With the list alone a vendor can be chosen. */
async function readElevators() {
  const [vendor, vendors] = await Promise.all([heldNow(readVendor, ''), readVendors()]);
  return { vendor, vendors };
}

/** Where the robot works: its time zone, and who built the elevators that it calls. */
export function usePlace(hasElevators: boolean) {
  const zone = useLoad(readTimeZone, [], { log: LOG });
  const elevators = useLoad(hasElevators ? readElevators : null, [], { log: LOG });

  const loads: Partial<Record<SettingKey, LoadStatus>> = {
    timeZone: zone,
    elevatorManufacturerId: elevators,
  };
  return {
    /** How the reading of a setting stands, if it is one of these. */
    loadOf: (key: SettingKey) => loads[key],
    timeZone: zone.data ?? '',
    vendor: elevators.data?.vendor ?? '',
    vendors: elevators.data?.vendors ?? [],
    async followTimeZone(sent: string) {
      const timeZone = await heldNow(readTimeZone, sent);
      zone.change(() => timeZone);
    },
    async followVendor(sent: string) {
      const vendor = await heldNow(readVendor, sent);
      elevators.change((held) => ({ ...held, vendor }));
    },
  };
}
