import type { Received } from '../exchange';
import type { World } from '../world';

/** Who asks: named in the query, the form or the JSON body, else in the headers. */
export function findUser({ query, form, json, headers }: Received, world: World) {
  const named = [query, form, json].find((fields) => fields?.openid !== undefined);
  const openid = named?.openid ?? headers['mobile-user-id'];
  const token = named?.token ?? headers.token;
  if (!openid || world.sessions.get(token) !== openid) return;
  return world.users.find((user) => user.openid === openid);
}
