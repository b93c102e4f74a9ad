/*
 * Describes the robot and carries out direct commands: remote control, the emergency stop, the
 * language and the joystick. An emergency stop involves two requests: `/robot/control` sets or
 * clears `isPushed` while the stop lasts, and `/robot/emergencyStop` asks `resetStop` to end it.
 * The language belongs to `world`, not to the robot, and a change is told to the open sockets at
 * once.
 */
import { ROBOT_MODULE_TYPES as MODULE } from '@/config/robot-states';
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import { hardware } from '../world/hardware';
import { itself, type RobotUser } from '../world/local-robot';
import { changeParams } from '../world/params';
import { mapOf, resetStop, STATE } from '../world/robots';
import { steer, switchRemoteControl } from '../world/steering';
import { advancedSettings } from './realtime';

export const robot: Family<RobotUser> = {
  open: {
    // The phone looks for a robot with this one, before anyone has signed in on it.
    'GET /robot/robotInfo': ({ world }) => {
      // Inside the handlers this name hides the exported family, which is also called `robot`.
      const robot = itself(world);
      // May be missing. `identifyTriangle` is then false and the answer names no map, but it still
      // identifies the robot.
      const map = mapOf(world, robot);
      return ok({
        robotId: robot.id,
        robotBatch: robot.serial,
        robotName: robot.name,
        robotAlias: robot.name,
        robotType: 1,
        identifyTriangle: map?.identifyTriangle ?? false,
        map: map && { mapId: map.id, mapName: map.name },
        org: { orgName: 'Demo cleaning services' },
        project: { projectName: world.projects.find(({ id }) => id === robot.projectId)?.name },
      });
    },
  },
  signedIn: {
    'GET /robot/hwConf': ({ world }) => ok(hardware(itself(world))),

    'GET /robot/navigation': ({ world, query }) => {
      const why = switchRemoteControl(itself(world), query.type);
      return why ? refuse(400, why) : ok();
    },

    'POST /robot/control': ({ world, json }) => {
      const robot = itself(world);
      const { controlType, emergencyStopType, useEba } = json ?? {};
      // Type 8 sets `useEba` and nothing else. It goes through `changeParams`, as `PUT
      // /robot/param` does, so both ways share the same checks.
      if (controlType === 8) {
        const why = changeParams(world, robot, { moduleType: MODULE.ROBOT_CONFIG, useEba });
        return why ? refuse(400, why) : ok();
      }
      if (controlType !== 9) return refuse(400, 'Unknown control');
      // `isPushed` can change here only during an emergency stop. Type 1 sets it, and any other
      // value or none clears it.
      if (robot.state !== STATE.emergencyStop) return refuse(400, 'There is no emergency stop');
      robot.isPushed = emergencyStopType === 1;
      return ok();
    },
    'POST /robot/emergencyStop': ({ world, json }) => {
      const robot = itself(world);
      if (json?.emergencyStopType !== 2) return refuse(400, 'Unknown kind of stop');
      return resetStop(robot) ? ok() : refuse(400, 'Lock the wheels first');
    },
    'PUT /robot/language': ({ world, json, sockets }) => {
      // A missing language keeps the current one. The change has to come before the loop, because
      // `advancedSettings` reads the language from `world`. The sender's own socket gets the frame
      // too if it is on the robot's side.
      world.robotLanguage = json?.currentLanguage ?? world.robotLanguage;
      for (const { side, send } of sockets) if (side === 'robot') send(advancedSettings(world));
      return ok();
    },
  },
  // The joystick's have no type.
  frames: { '': ({ frame, world }) => steer(world, world.localRobotId, frame) },
};
