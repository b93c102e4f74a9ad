/*
 * Reads and changes the robot's parameters module by module, and switches its cleaning gear. The
 * module type in the request decides the path: the chassis module has gears, each a mode with an
 * intensity level, handled by `gearLevels`, `changeGears` and `turnGear`, while other modules go
 * through `paramsOf` and `changeParams`. The functions that change something return a reason for
 * refusal or undefined, which `done` and `turn` make into an answer.
 */
import { ROBOT_MODULE_TYPES } from '@/config/robot-states';
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import type { World } from '../world';
import { gearOf, turnGear } from '../world/cleaning';
import { itself, type RobotUser } from '../world/local-robot';
import { findMap } from '../world/maps';
import { changeGears, changeParams, gearLevels, paramsOf } from '../world/params';

/**
 * Query values are text and body values may be numbers, so the type is made a number first. A
 * missing one becomes NaN, which matches no module.
 */
const isOf = (name: keyof typeof ROBOT_MODULE_TYPES, moduleType: unknown) =>
  Number(moduleType) === ROBOT_MODULE_TYPES[name];
const noModule = () => refuse(400, 'The robot has no such module');
const done = (why: string | undefined) => (why ? refuse(400, why) : ok());

/** The robot cleans with a gear from now on, or no longer. */
function turn(world: World, gear: Record<string, unknown> | undefined, isOn: boolean) {
  // A missing body or query has no module type either, so it is refused here, before `turnGear` is
  // asked.
  if (!isOf('CHASSIS_CONTROL', gear?.moduleType)) return noModule();
  const why = turnGear(itself(world), gear?.modeType, gear?.cleanIntensityType, isOn);
  // Success carries `true` as its data, unlike `done`, which answers without any.
  return why ? refuse(400, why) : ok(true);
}

export const params: Family<RobotUser> = {
  signedIn: {
    'GET /robot/param': ({ world, query }) => {
      const robot = itself(world);
      if (isOf('CHASSIS_CONTROL', query.moduleType)) {
        const used = gearOf(robot);
        // The level to mark as applied: the robot's own for the mode in use, and 1 for another
        // mode or with no gear on. With mode 2 at level 3 in use, asking for mode 2 marks level 3
        // and asking for mode 1 marks level 1.
        const level = used?.mode === Number(query.modeType) ? used.level : 1;
        return ok(
          gearLevels(world, robot, query.modeType).map((each) => ({
            ...each,
            applyIntensity: each.cleanIntensityType === level,
          })),
        );
      }
      const values = paramsOf(world, robot, query.moduleType);
      if (!values) return noModule();
      // The map to return to is kept on the robot and not among the parameters, so it is added for
      // this module alone.
      const isConfig = isOf('ROBOT_CONFIG', query.moduleType);
      return ok(isConfig ? { ...values, returnMap: robot.returnMapId } : values);
    },

    'PUT /robot/param': ({ world, json }) => {
      const robot = itself(world);
      // The module check has to come first: it fails for a missing body, on which `in` would
      // throw. A body with `returnMap` changes that alone, and its other fields are not read.
      if (isOf('ROBOT_CONFIG', json?.moduleType) && 'returnMap' in json) {
        if (!findMap(world, json.returnMap)) return refuse(400, 'No such map');
        robot.returnMapId = json.returnMap;
        return ok();
      }
      // A body without `paramsChassisItem` passes on an empty object, whereas the reset request
      // below leaves that argument out.
      const { modeType, cleanIntensityType, paramsChassisItem = {} } = json ?? {};
      return done(
        isOf('CHASSIS_CONTROL', json?.moduleType)
          ? changeGears(world, robot, modeType, cleanIntensityType, paramsChassisItem)
          : changeParams(world, robot, json ?? {}),
      );
    },
    'PUT /robot/param/chassis/reset/:mode/:level': ({ world, params: { mode, level } }) =>
      done(changeGears(world, itself(world), mode, level)),

    'POST /robot/param': ({ world, json }) => turn(world, json, true),
    'GET /robot/closeCleanDevice': ({ world, query }) => turn(world, query, false),
  },
};
