import { useEffect, useState } from 'react';
import {
  getElevatorManufacturer,
  getElevatorManufacturerList,
  getTimeZoneList,
} from '@/api-locale/robot';
import { dataOf, listOf } from '@/components/page/answers';
import { logFailure } from '@/lib/log';
import type { SettingOption } from './settings';

/** Nothing when the robot doesn't tell. */
const told = <T>(request: Promise<T>) =>
  request.catch((error) => {
    logFailure('[system-set]', error);
    return undefined;
  });

const readTimeZone = async () => (await told(dataOf(getTimeZoneList())))?.current;
async function readVendor() {
  const id = (await told(dataOf(getElevatorManufacturer())))?.manufacturerId;
  return id === undefined || id === null ? undefined : String(id);
}

/** Where the robot works: its time zone, and who built the elevators that it calls. */
export function usePlace(hasElevators: boolean) {
  const [timeZone, setTimeZone] = useState('');
  const [vendor, setVendor] = useState('');
  const [vendors, setVendors] = useState<SettingOption[]>([]);

  useEffect(() => {
    readTimeZone().then((current) => setTimeZone(current ?? ''));
  }, []);
  useEffect(() => {
    if (!hasElevators) return;
    readVendor().then((current) => setVendor(current ?? ''));
    told(listOf(getElevatorManufacturerList())).then((list) =>
      setVendors(
        (list ?? []).map(({ manufacturerId, manufacturerName }) => ({
          value: String(manufacturerId),
          label: manufacturerName || String(manufacturerId),
        })),
      ),
    );
  }, [hasElevators]);

  return {
    timeZone,
    vendor,
    vendors,
    /** After an accepted change: what the robot then says, or else what was sent. */
    followTimeZone: async (sent: string) => setTimeZone((await readTimeZone()) ?? sent),
    followVendor: async (sent: string) => setVendor((await readVendor()) ?? sent),
  };
}
