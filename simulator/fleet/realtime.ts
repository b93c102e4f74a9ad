import { randomUUID } from 'node:crypto';
import type { Connection } from '../exchange';
import { poseOf, type World } from '../world';
import { robotRecord } from './device';

/** Tells each connected user where the robot is that he has chosen. */
export function sendPositions(world: World, sockets: Connection[]) {
  forEachUserRobot(world, sockets, (socket, robot) => {
    const msg = JSON.stringify({ ...poseOf(world, robot), serial: robot.serial, speed: 0.6 });
    socket.send({ type: 'device_position', msg });
  });
}

export function sendStatus(world: World, sockets: Connection[]) {
  forEachUserRobot(world, sockets, (socket, robot) =>
    socket.send({ type: 'devicestatus', uuid: randomUUID(), data: robotRecord(robot) }),
  );
}

function forEachUserRobot(
  { robots }: World,
  sockets: Connection[],
  tell: (socket: Connection, robot: World['robots'][number]) => void,
) {
  for (const socket of sockets) {
    const robot = robots.find(({ userOpenid }) => userOpenid && userOpenid === socket.openid);
    if (robot) tell(socket, robot);
  }
}
