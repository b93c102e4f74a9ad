import type { Received } from '../exchange';
import type { World } from '../world';

/** These name the user in their fields; the others may leave it to the headers. */
const NAMES_USER =
  /^POST \/(account|clean|device|maps|message)\/(?!report|battery|temperature)|entrance-guard$/;

/** Who asks: named in the query, the form or the JSON body, else in the headers. */
export function findUser({ method, path, query, form, json, headers }: Received, world: World) {
  const named = [query, form, json].find((fields) => fields?.openid !== undefined);
  if (!named && NAMES_USER.test(`${method} ${path}`)) return;
  const openid = named?.openid ?? headers['mobile-user-id'];
  const token = named?.token ?? headers.token;
  if (!openid || world.sessions.get(token) !== openid) return;
  return world.users.find((user) => user.openid === openid);
}
