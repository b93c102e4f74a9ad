import { ROBOT_MODULE_TYPES } from '@/config/robot-states';
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import type { World } from '../world';
import { turnGear } from '../world/cleaning';
import { itself, type RobotUser } from '../world/local-robot';
import { findMap } from '../world/maps';

const isOfRobot = (moduleType: unknown) => Number(moduleType) === ROBOT_MODULE_TYPES.ROBOT_CONFIG;
const noModule = () => refuse(400, 'The simulator does not know this module yet');

/** The robot cleans with a gear from now on, or no longer. */
function turn(world: World, gear: Record<string, unknown> | undefined, isOn: boolean) {
  if (Number(gear?.moduleType) !== ROBOT_MODULE_TYPES.CHASSIS_CONTROL) return noModule();
  const why = turnGear(itself(world), gear?.modeType, gear?.cleanIntensityType, isOn);
  return why ? refuse(400, why) : ok(true);
}

export const params: Family<RobotUser> = {
  signedIn: {
    'GET /robot/param': ({ world, query }) =>
      isOfRobot(query.moduleType) ? ok({ returnMap: itself(world).returnMapId }) : noModule(),

    'PUT /robot/param': ({ world, json }) => {
      if (!isOfRobot(json?.moduleType)) return noModule();
      if (!findMap(world, json.returnMap)) return refuse(400, 'No such map');
      itself(world).returnMapId = json.returnMap;
      return ok();
    },

    'POST /robot/param': ({ world, json }) => turn(world, json, true),
    'GET /robot/closeCleanDevice': ({ world, query }) => turn(world, query, false),
  },
};
