/*
 * Serves two settings held in `world`: one time zone for the whole world, and an elevator vendor
 * for each robot id. Both POSTs check the value before storing it, so a refused one leaves the
 * earlier setting in place.
 */
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import { itself, type RobotUser } from '../world/local-robot';
import { VENDORS } from '../world/vendors';

/** Where the robot works: its time zone, and the elevators that it calls. */
export const place: Family<RobotUser> = {
  signedIn: {
    'GET /robot/timeZones': ({ world }) => ok({ current: world.timeZone }),
    'POST /robot/timeZones': ({ world, json }) => {
      // Takes names such as Etc/GMT-8 and refuses those such as Europe/Berlin. The sign in these
      // names is turned round: Etc/GMT-8 is eight hours ahead of UTC. A missing value is tested as
      // the text "undefined" and fails.
      if (!/^Etc\/GMT[+-]\d+$/.test(json?.timeZoneStr)) return refuse(400, 'Unknown time zone');
      world.timeZone = json.timeZoneStr;
      return ok();
    },
    'GET /robot/elevatorManufacturer': () => ok(VENDORS),
    'GET /robot/currentElevatorManufacturer': ({ world }) =>
      ok({ manufacturerId: world.vendorOf.get(itself(world).id) ?? null }),
    'POST /robot/elevatorManufacturer': ({ world, query }) => {
      // The query gives text, while the ids are compared as numbers. Text that is no number
      // becomes NaN and matches no vendor.
      const id = Number(query.manufacturerIdentification);
      if (!VENDORS.some(({ manufacturerId }) => manufacturerId === id)) {
        return refuse(400, 'Unknown vendor');
      }
      world.vendorOf.set(itself(world).id, id);
      return ok();
    },
  },
};
