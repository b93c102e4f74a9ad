import type { Exchange, Received } from '../exchange';
import { type Family, hear, route } from '../family';
import { serve } from '../wire';
import type { World } from '../world';
import type { RobotUser } from '../world/local-robot';
import { realtime } from './realtime';
import { robot } from './robot';
import { user } from './user';

export const robotFamilies: Family<RobotUser>[] = [
  // One a line: each new family adds its own.
  realtime,
  robot,
  user,
];

const findUser = ({ headers }: Received, world: World) =>
  headers['x-token'] && headers['x-token'] === world.robotToken ? world.robotUser : undefined;

export const startRobotApi = (host: string, port: number, world: World, exchange: Exchange) =>
  serve(
    {
      side: 'robot',
      reply: route(robotFamilies, (request) => findUser(request, world), world, exchange),
    },
    host,
    port,
    exchange,
  );

export const startRobotSocket = (host: string, port: number, world: World, exchange: Exchange) =>
  serve(
    {
      side: 'robot',
      admit: (path) => (path === '/robot' ? { openid: '', token: '' } : undefined),
      hear: hear(robotFamilies, world, exchange),
    },
    host,
    port,
    exchange,
  );
