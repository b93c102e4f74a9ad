/*
 * Reads, changes and resets the two passwords of a robot. They travel as Base64 and lie in
 * world.passwords as plain text, so reading encodes and changing decodes. Changes and resets both
 * pass through change, which merges them into the present pair.
 */
import type { Call, Family } from '../family';
import { ok, refuse } from '../wire';
import { DELIVERED, passwordsOf } from '../world/passwords';
import type { User } from '../world/people';

const encode = (text: string) => Buffer.from(text).toString('base64');
/**
 * Missing or null input becomes an empty text instead of the words "undefined" or "null";
 * "MTIzNA==" gives "1234".
 */
const decode = (text: unknown) => Buffer.from(String(text ?? ''), 'base64').toString();

/** Gives these passwords to the robot that the request names; it keeps the others. */
function change({ world, json }: Call, changes: Partial<typeof DELIVERED>) {
  const id = json?.robotId;
  if (!world.robots.some((robot) => robot.id === id)) return refuse(400, 'No such robot');
  // The entry is replaced as a whole, so the present pair has to be spread first; otherwise
  // changing one password would lose the other.
  world.passwords.set(id, { ...passwordsOf(world, id), ...changes });
  return ok();
}

export const passwords: Family<User> = {
  signedIn: {
    'GET /robot/secureConfig': ({ world, query }) => {
      const robot = world.robots.find(({ id }) => id === query.robotId);
      if (!robot) return refuse(400, 'No such robot');
      const { screenLockPassword, securePassword } = passwordsOf(world, robot.id);
      return ok({
        screenLockPassword: encode(screenLockPassword),
        securePassword: encode(securePassword),
      });
    },
    // The one that stays comes as "".
    'POST /robot/secureConfig': (call) => {
      const screenLockPassword = decode(call.json?.screenLockPassword);
      const securePassword = decode(call.json?.securePassword);
      // An empty text is falsy and adds no key, which leaves that password out of the merge.
      return change(call, {
        ...(screenLockPassword && { screenLockPassword }),
        ...(securePassword && { securePassword }),
      });
    },
    'POST /robot/secureConfig/screen/reset': (call) =>
      change(call, { screenLockPassword: DELIVERED.screenLockPassword }),
    'POST /robot/secureConfig/secure/reset': (call) =>
      change(call, { securePassword: DELIVERED.securePassword }),
  },
};
