import type { Exchange, Received } from '../exchange';
import { type Family, route } from '../routes';
import { serve } from '../wire';
import type { RobotUser, World } from '../world';
import { robot } from './robot';
import { user } from './user';

const families: Family<RobotUser>[] = [robot, user];

const findUser = ({ headers }: Received, world: World) =>
  headers['x-token'] && headers['x-token'] === world.robotToken ? world.robotUser : undefined;

export const startRobotApi = (host: string, port: number, world: World, exchange: Exchange) =>
  serve(
    {
      side: 'robot',
      reply: route(families, (request) => findUser(request, world), world, exchange),
    },
    host,
    port,
    exchange,
  );

export const startRobotSocket = (host: string, port: number, exchange: Exchange) =>
  serve(
    {
      side: 'robot',
      admit: (path) => (path === '/robot' ? { openid: '', token: '' } : undefined),
      hear: (frame) =>
        frame.type === 'HEARTBEAT' ? { type: 'HEARTBEAT', msg: 'PONG' } : undefined,
    },
    host,
    port,
    exchange,
  );
