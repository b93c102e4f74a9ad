import type { IncomingMessage } from 'node:http';
import type { Exchange, Received } from '../exchange';
import { type Family, route } from '../routes';
import { type Reply, serve } from '../wire';
import type { User, World } from '../world';
import { about } from './about';
import { account } from './account';
import { device } from './device';
import { map } from './map';
import { message } from './message';
import { robot } from './robot';
import { findUser } from './session';
import { user } from './user';

const families: Family<User>[] = [account, about, device, map, message, robot, user];

export function startFleet(
  host: string,
  port: number,
  world: World,
  exchange: Exchange,
  control: (request: Received, from: IncomingMessage) => Reply | undefined,
) {
  const answer = route(families, (request) => findUser(request, world), world, exchange);
  return serve(
    {
      side: 'fleet',
      base: '/fleetapi',
      reply: (request, from) =>
        request.path.startsWith('/_sim/') ? control(request, from) : answer(request),
      admit(path) {
        const [, name, openid = '', token = ''] = path.split('/');
        if (name === 'websocketapp' && openid && world.sessions.get(token) === openid) {
          return { openid, token };
        }
      },
      hear: (frame) => (frame.type === 'ping' ? { type: 'ping' } : undefined),
    },
    host,
    port,
    exchange,
  );
}
