/*
 * Starts the robot's two servers, one for requests and one for the socket, on a shared world and
 * exchange. Both draw on the same list of families, which supply the routes, the greetings and the
 * handling of socket messages. A request is matched to the signed-in user by its token before it
 * is routed.
 */
import type { Exchange, Received } from '../exchange';
import { type Family, hear, route } from '../family';
import { serve } from '../wire';
import type { World } from '../world';
import type { RobotUser } from '../world/local-robot';
import { logs } from './logs';
import { map } from './map';
import { maps } from './maps';
import { networks } from './networks';
import { params } from './params';
import { place } from './place';
import { points } from './points';
import { realtime } from './realtime';
import { recordings } from './recordings';
import { relocalisation } from './relocalisation';
import { reports } from './reports';
import { robot } from './robot';
import { selfCheck } from './self-check';
import { task } from './task';
import { user } from './user';
import { version } from './version';
import { zones } from './zones';

export const robotFamilies: Family<RobotUser>[] = [
  // One a line: each new family adds its own.
  logs,
  map,
  maps,
  networks,
  params,
  place,
  points,
  realtime,
  recordings,
  relocalisation,
  reports,
  robot,
  selfCheck,
  task,
  user,
  version,
  zones,
];

/**
 * The header must be present as well as equal, so a request without one can't match a token that
 * isn't set.
 */
const findUser = ({ headers }: Received, world: World) =>
  headers['x-token'] && headers['x-token'] === world.robotToken ? world.robotUser : undefined;

export const startRobotApi = (host: string, port: number, world: World, exchange: Exchange) =>
  serve(
    {
      side: 'robot',
      reply: async (request) => {
        // Looked up before routing, so a request that signs in doesn't count as signed in itself.
        const user = findUser(request, world);
        const reply = await route(robotFamilies, () => user, world, exchange)(request);
        // Whoever is signed in is given the token again with each answer.
        const headers = user && { 'x-token': world.robotToken };
        // No reply stays no reply. Headers set by the route win over the token added here.
        return reply && { ...reply, headers: { ...headers, ...reply.headers } };
      },
    },
    host,
    port,
    exchange,
  );

export const startRobotSocket = (host: string, port: number, world: World, exchange: Exchange) =>
  serve(
    {
      side: 'robot',
      // Any other path gets undefined instead of an identity.
      admit: (path) => (path === '/robot' ? { openid: '', token: '' } : undefined),
      // Families without a greeting add nothing; the others' frames are joined into one list.
      greet: () => robotFamilies.flatMap(({ greets }) => greets?.(world) ?? []),
      hear: hear(robotFamilies, world, exchange),
    },
    host,
    port,
    exchange,
  );
