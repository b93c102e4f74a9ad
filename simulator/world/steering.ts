import type { Part, World } from './part';
import { placeOf, type Robot, STATE, type Steering, standBy } from './robots';

/** How long a robot goes on after the joystick's last command. */
const HOLDS = 2; // seconds

/** What a robot in remote control does. */
export const steering: Part<object> = {
  begin: () => ({}),
  pass(world, seconds) {
    for (const robot of world.robots) {
      const place = placeOf(world, robot);
      if (!robot.steering || !place || robot.state !== STATE.remoteControl) continue;
      const { speed, angle, left } = robot.steering;
      const heading = place.heading + angle * seconds;
      robot.place = {
        x: place.x + speed * Math.cos(heading) * seconds,
        y: place.y + speed * Math.sin(heading) * seconds,
        heading,
      };
      robot.steering =
        left > seconds ? { speed, angle, left: left - seconds } : { speed: 0, angle: 0, left: 0 };
    }
  },
};

/** `type` 1 begins remote control, 2 ends it. Gives why not, or nothing. */
export function switchRemoteControl(robot: Robot, type: unknown) {
  const isOn = Number(type) === 1;
  if (robot.state === STATE.offline) return 'The robot is out of reach';
  if (isOn && robot.state === STATE.emergencyStop) return 'The robot is in an emergency stop';
  if (isOn === Boolean(robot.steering)) return;
  robot.steering = isOn ? { speed: 0, angle: 0, left: 0 } : undefined;
  if (isOn || robot.state === STATE.remoteControl) standBy(robot);
}

/** A command of the joystick; a robot that isn't in remote control ignores it. */
export function steer({ robots }: World, robotId: unknown, { speed, angle }: Steering): undefined {
  const robot = robots.find(({ id }) => id === robotId);
  if (robot?.steering) robot.steering = { speed, angle, left: HOLDS };
}
