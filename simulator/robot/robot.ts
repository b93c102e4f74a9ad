import type { Family } from '../family';
import { ok, refuse } from '../wire';
import { itself, type RobotUser } from '../world/local-robot';
import { MODELS, mapOf, type Robot, resetStop, STATE } from '../world/robots';
import { steer, switchRemoteControl } from '../world/steering';
import { advancedSettings } from './realtime';

/** Where each model carries its sensors, in the robot's own words. */
const SENSORS = {
  Q7: {
    line_laser: ['front_left_down', 'front_right_down'],
    ultrasonic: ['front-up'],
    tof: ['front_up', 'front_down'],
  },
  Q7_PRO: {
    line_laser: ['front_left_down', 'front_right_down'],
    ultrasonic: ['front-middle', 'front-left', 'front-right', 'front-up', 'left', 'right'],
    tof: ['front_up', 'front_down'],
  },
  Q9_MINI: {
    line_laser: ['front_left_down', 'front_right_down', 'front_left_up', 'front_right_up'],
    ultrasonic: ['front', 'front_up_up', 'front_up_left', 'front_up_right', 'back'],
    tof: ['front_up', 'front_down'],
  },
};

const hardware = ({ model }: Robot) => ({
  productName: MODELS[model].typeName,
  productCode: MODELS[model].productCode,
  ipcInfo: { manufacturerName: 'Demo', os: 'Linux' },
  cleaningComponents: [{ componentType: 'brush', count: 2, positionName: ['main', 'side'] }],
  controlComponents: [{ componentType: 'emergency_stop_button', count: 1, enabled: true }],
  networkComponents: [
    { componentType: 'router', manufacturer: 3, enabled: true },
    { componentType: 'cellular_module', manufacturer: 1, enabled: true },
  ],
  sensors: Object.entries(SENSORS[model]).map(([sensorType, positionName]) => ({
    sensorType,
    count: positionName.length,
    positionName,
    positionMapping: Object.fromEntries(positionName.map((name, bit) => [name, bit])),
    productName: [],
  })),
  fluidSensors: [{ sensorType: 'water_quantity_sensor', manufacturer: 2, enabled: true }],
  hardwarePresenceDetections: [
    'is_roller_vac_reign',
    'is_roller_floor_regin',
    'is_gasket_floor_regin',
    'is_filter_sewage_regin',
  ].map((detectionType) => ({ detectionType, count: 1, enabled: true })),
});

export const robot: Family<RobotUser> = {
  open: {
    // The phone looks for a robot with this one, before anyone has signed in on it.
    'GET /robot/robotInfo': ({ world }) => {
      const robot = itself(world);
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
      const { controlType, emergencyStopType } = json ?? {};
      if (controlType !== 9) return refuse(400, 'Unknown control');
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
      world.robotLanguage = json?.currentLanguage ?? world.robotLanguage;
      for (const { side, send } of sockets) if (side === 'robot') send(advancedSettings(world));
      return ok();
    },
  },
  // The joystick's have no type.
  frames: { '': ({ frame, world }) => steer(world, world.localRobotId, frame) },
};
