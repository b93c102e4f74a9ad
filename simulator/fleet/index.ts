import { type Family, route } from '../routes';
import { type Exchange, type Received, serve } from '../wire';
import type { User, World } from '../world';
import { account } from './account';

const families: Family<User>[] = [account];

/** Who asks: named in the query, the form or the JSON body, else in the headers. */
function findUser({ query, form, json, headers }: Received, world: World) {
  const named = [query, form, json].find((fields) => fields?.openid !== undefined);
  const openid = named?.openid ?? headers['mobile-user-id'];
  const token = named?.token ?? headers.token;
  if (!openid || world.sessions.get(token) !== openid) return;
  return world.users.find((user) => user.openid === openid);
}

export const startFleet = (host: string, port: number, world: World, exchange: Exchange) =>
  serve(
    {
      side: 'fleet',
      base: '/fleetapi',
      reply: route(families, (request) => findUser(request, world), world, exchange),
      admit(path) {
        const [, name, openid = '', token = ''] = path.split('/');
        if (name === 'websocketapp' && world.sessions.get(token) === openid) {
          return { openid, token };
        }
      },
      hear: (frame) => (frame.type === 'ping' ? { type: 'ping' } : undefined),
    },
    host,
    port,
    exchange,
  );
