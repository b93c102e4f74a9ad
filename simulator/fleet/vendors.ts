/*
 * Lists the elevator vendors and keeps which of them each robot uses, as an id in
 * `world.vendorOf`.
 */
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import type { User } from '../world/people';
import { VENDORS } from '../world/vendors';

export const vendors: Family<User> = {
  signedIn: {
    'GET /elevator/manufacturer/list': () => ok(VENDORS),
    'GET /elevator/robotManufacturer': ({ world, query }) =>
      ok(
        VENDORS.find(
          ({ manufacturerId }) => manufacturerId === world.vendorOf.get(query.robotId ?? ''),
        ),
      ),
    'POST /elevator/robotManufacturer': ({ world, form }) => {
      const robot = world.robots.find(({ id }) => id === form.robotId);
      // The form holds text, so the ids are compared as text. The vendor's own id is what gets
      // stored, which the strict comparison in the request above depends on.
      const vendor = VENDORS.find((each) => String(each.manufacturerId) === form.manufacturerId);
      if (!robot || !vendor) return refuse(400, 'No such robot or vendor');
      world.vendorOf.set(robot.id, vendor.manufacturerId);
      return ok();
    },
  },
};
