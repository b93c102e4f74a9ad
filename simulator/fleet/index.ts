/*
 * Joins the request families of this folder and starts the fleet side of the simulator under
 * /fleetapi. HTTP requests go through a router built from the families, which finds the user with
 * findUser; paths below /_sim/ go to the caller's control function instead. WebSocket clients are
 * first admitted by their path and then heard by the same families. Both ways get the same world
 * and exchange, so a change made by a request shows in what the sockets report.
 */
import type { IncomingMessage } from 'node:http';
import type { Exchange, Received } from '../exchange';
import { type Family, hear, route } from '../family';
import { type Reply, serve } from '../wire';
import type { World } from '../world';
import type { User } from '../world/people';
import { about } from './about';
import { account } from './account';
import { clean } from './clean';
import { consumables } from './consumables';
import { device } from './device';
import { map } from './map';
import { message } from './message';
import { params } from './params';
import { passwords } from './passwords';
import { pictures } from './pictures';
import { plans } from './plans';
import { points } from './points';
import { prompts } from './prompts';
import { realtime } from './realtime';
import { recordings } from './recordings';
import { relocalisation } from './relocalisation';
import { reports } from './reports';
import { robot } from './robot';
import { findUser } from './session';
import { tasks } from './tasks';
import { user } from './user';
import { vendors } from './vendors';
import { version } from './version';
import { zones } from './zones';

export const fleetFamilies: Family<User>[] = [
  // One a line: each new family adds its own.
  about,
  account,
  clean,
  consumables,
  device,
  map,
  message,
  params,
  passwords,
  pictures,
  plans,
  points,
  prompts,
  realtime,
  recordings,
  relocalisation,
  reports,
  robot,
  tasks,
  user,
  vendors,
  version,
  zones,
];

export function startFleet(
  host: string,
  port: number,
  world: World,
  exchange: Exchange,
  control: (request: Received, from: IncomingMessage) => Reply | undefined,
) {
  const answer = route(fleetFamilies, (request) => findUser(request, world), world, exchange);
  return serve(
    {
      side: 'fleet',
      base: '/fleetapi',
      // The prefix is tested first, so a path below /_sim/ does not fall through to the families,
      // even when control returns undefined.
      reply: (request, from) =>
        request.path.startsWith('/_sim/') ? control(request, from) : answer(request),
      // For /websocketapp/u1/t1 the leading slash makes the first part empty, hence the skipped
      // place. The session stored under t1 has to belong to u1; otherwise the result is undefined.
      admit(path) {
        const [, name, openid = '', token = ''] = path.split('/');
        if (name === 'websocketapp' && openid && world.sessions.get(token) === openid) {
          return { openid, token };
        }
      },
      hear: hear(fleetFamilies, world, exchange),
    },
    host,
    port,
    exchange,
  );
}
