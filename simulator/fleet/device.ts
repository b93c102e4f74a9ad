/*
 * Answers for the robots of the fleet: their status, map, hardware, settings and who uses them,
 * and passes on commands for tasks, gear and remote control. Requests find the robot in the shared
 * world, then read it, change it or hand it to a function of the world that returns a reason when
 * it refuses. One function builds the status record from the robot's current state. Joystick
 * frames go straight to the steering.
 */
import { randomUUID } from 'node:crypto';
import type { CloudRobotInfo } from '@/api/device';
import { type FeatureFlagName, hasFeature } from '@/config/feature-flags';
import type { Call, Family } from '../family';
import { ok, refuse } from '../wire';
import type { World } from '../world';
import { turnGear } from '../world/cleaning';
import { correctionOf, correctionStatus } from '../world/corrections';
import { reportedRecording } from '../world/map-recordings';
import type { User } from '../world/people';
import { taskName } from '../world/plans';
import { MODELS, mapOf, type Robot, STATE, TASK_SECONDS } from '../world/robots';
import { steer, switchRemoteControl } from '../world/steering';
import { actOnTask } from '../world/task-actions';
import { mapRecord } from './map';
import { pictureOf } from './pictures';

/** The fleet server's record of a robot, as requests and "devicestatus" frames give it. */
export function robotRecord(robot: Robot, world: World): CloudRobotInfo {
  // There may be no correction for this robot; its progress is then 0.
  const correction = correctionOf(world, robot.id);
  const { state, taskSeconds } = robot;
  // A task counts as running from second 0, since only undefined means none. The area grows by 0.3
  // a second, rounded to one decimal: 12.34 seconds give 3.7. The percentage is rounded down, so
  // it does not show 100 before TASK_SECONDS is reached. A featureFlag of 0 leaves the first group
  // of features out altogether, while those from FEATURES are listed with their value either way.
  // The avatar stays empty here because it needs the request's origin; usestatus fills it in.
  return {
    id: robot.id,
    sn: robot.serial,
    name: robot.name,
    type: MODELS[robot.model].typeName,
    online: state === STATE.offline ? 'Offline' : 'Online',
    avatar: '',
    robotStatus: state,
    work_status: '',
    navStatus: robot.steering ? 1 : 2,
    battery: robot.battery,
    freshWater: robot.freshWater,
    sewageWater: robot.sewageWater,
    location: !robot.isLost,
    mapId: robot.mapId,
    mapRecording: reportedRecording(world, robot.id) !== undefined,
    mapRetouchingStatus: correctionStatus(correction),
    mapRetouchingProgress: correction?.percent ?? 0,
    emergencyStopManual: robot.isPushed,
    haveTaskRunning: taskSeconds !== undefined,
    clean:
      taskSeconds === undefined
        ? null
        : {
            title: taskName(world, robot),
            cleanArea: Math.round(taskSeconds * 3) / 10,
            percent: Math.floor((taskSeconds / TASK_SECONDS) * 100),
            workingTime: Math.round(taskSeconds),
          },
    total: { area: 12840, hour: 96, count: 214 },
    robotFeature: {
      ...(robot.featureFlag !== 0 && {
        controllingEmergencyStopEnabled: true,
        mapRetouchingEnabled: true,
        coveragePathWidthEnabled: true,
        taskCanSetCarpetSupport: true,
        dustMopVacuumParamsSupport: robot.model !== 'Q7',
      }),
      ...Object.fromEntries(
        Object.entries(FEATURES).map(([name, bit]) => [name, hasFeature(robot.featureFlag, bit)]),
      ),
    },
  };
}

/** What the fleet server calls the bits that a robot tells. */
const FEATURES: Record<string, FeatureFlagName> = {
  chargePileDetectSupport: 'CHARGE_PILE_DETECT_SUPPORT',
  elevatorVendorSwitchSupport: 'ELEVATOR_VENDOR_SWITCH_SUPPORT',
  fallArea: 'FALL_AREA',
  hardwareConfigQuerySupport: 'HARDWARE_CONFIG_QUERY_SUPPORT',
  highEfficiencyModeDisabled: 'HIGH_EFFICIENCY_MODE_DISABLED',
  outOfVirtualWallsSupport: 'OUT_OF_VIRTUAL_WALLS_SUPPORT',
  selfCleaningPreReverseSuckDistanceSupport: 'SELF_CLEANING_PRE_REVERSE_SUCK_DISTANCE_SUPPORT',
  turnOnOffBSSelfCleanSupport: 'TURN_ON_OFF_BS_SELF_CLEAN_SUPPORT',
  wateringSettingsSupport: 'WATERING_SETTINGS_SUPPORT',
};

/**
 * Looked up by the robot's model in /device/info, so a new model needs a row here under the same
 * key.
 */
const HARDWARE = {
  Q7: { size: '900 x 700 x 1100 mm', weight: '180 kg' },
  Q7_PRO: { size: '920 x 720 x 1120 mm', weight: '195 kg' },
  Q9_MINI: { size: '600 x 500 x 750 mm', weight: '70 kg' },
};

/**
 * Takes an id that may be missing, as it comes straight from a form or query; the callers turn an
 * absent robot into a refusal.
 */
const find = ({ world }: Call, id?: string) => world.robots.find((robot) => robot.id === id);
const noRobot = () => refuse(400, 'No such robot');

/** One model has no picture. */
const avatarOf = ({ model, name }: Robot, { origin }: Call) =>
  model === 'Q9_MINI' ? '' : pictureOf(name, origin);

export const device: Family<User> = {
  signedIn: {
    'POST /device/usestatus': (call) => {
      const { world, user, form } = call;
      // With a robotId this is that robot, whoever uses it; without one it is the robot that the
      // caller uses now. Finding none is a normal answer, null, and no refusal.
      const robot = form.robotId
        ? find(call, form.robotId)
        : world.robots.find(({ userOpenid }) => userOpenid === user.openid);
      return ok(robot ? { ...robotRecord(robot, world), avatar: avatarOf(robot, call) } : null);
    },

    'POST /device/usemap': (call) => {
      const robot = find(call, call.form.id);
      if (!robot) return noRobot();
      // Holds one robot for each user: opening the map of another robot replaces the entry. An
      // unknown id was refused above and leaves the old entry in place.
      call.world.watched.set(call.user.openid, robot.id);
      const map = mapOf(call.world, robot);
      // Without a map mapinfo is undefined and image_url falls back to "", yet the robot and
      // project names are still given.
      const mapinfo = map && mapRecord(map, robot, call);
      return ok({
        robot_name: robot.name,
        name: call.world.projects.find(({ id }) => id === robot.projectId)?.name ?? '',
        image_url: mapinfo?.avatar ?? '',
        mapinfo,
      });
    },

    // A robot has one user and a user has one robot; who loses it is told.
    'POST /device/switchto': (call) => {
      const { world, user, query, sockets } = call;
      const robot = find(call, query.id);
      if (!robot) return noRobot();
      // The loser must be told before userOpenid is overwritten below, as it is what finds their
      // sockets. Switching to a robot that one already uses sends nothing.
      if (robot.userOpenid && robot.userOpenid !== user.openid) {
        for (const socket of sockets.filter((s) => s.openid === robot.userOpenid)) {
          socket.send({ type: 'has_use_device', uuid: randomUUID(), name: user.nike });
        }
      }
      // Frees whatever the caller used before, which may include this very robot, so the new
      // assignment has to come after the loop. A user who goes from robot A to robot B leaves A
      // with "", which means free.
      for (const other of world.robots) {
        if (other.userOpenid === user.openid) other.userOpenid = '';
      }
      robot.userOpenid = user.openid;
      return ok();
    },

    'POST /device/info': ({ world, form }) => {
      // The field is called id but carries the serial number here, unlike in the other calls.
      const robot = world.robots.find(({ serial }) => serial === form.id);
      if (!robot) return noRobot();
      const { typeName: model } = MODELS[robot.model];
      return ok({
        hardware: { model, ...HARDWARE[robot.model], worktemp: '0 to 40 °C', charge: '3 h' },
      });
    },

    // The realtime screen asks with a query, the task screens with a JSON body.
    'POST /device/taskaction': (call) => {
      // The query counts only when there is no JSON body; the two are not mixed.
      const { id, type } = call.json ?? call.query;
      const robot = find(call, id);
      // The reason is a text when something stands in the way and otherwise empty, so an unknown
      // robot and a refused action leave by the same line. The next two handlers work alike.
      const why = robot ? actOnTask(robot, type) : 'No such robot';
      return why ? refuse(400, why) : ok();
    },

    'POST /device/switchnavmode': (call) => {
      const robot = find(call, call.query.id);
      const why = robot ? switchRemoteControl(robot, call.query.type) : 'No such robot';
      return why ? refuse(400, why) : ok();
    },

    'POST /device/cleanmode/curupdate': (call) => {
      const { id, type, strong, status } = call.form;
      const robot = find(call, id);
      // The status arrives as text, and only "1" means on. The type and strength are passed on as
      // they came.
      const why = robot ? turnGear(robot, type, strong, status === '1') : 'No such robot';
      return why ? refuse(400, why) : ok();
    },

    'GET /device/plannerConfig/:id': () => ok({ trajOptMaxVel: 1.2 }),
    'GET /device/robotConfig/:id': (call) => {
      const robot = find(call, call.params.id);
      return robot ? ok({ attachSideWay: robot.leftEdge }) : noRobot();
    },
    'PUT /device/robotConfig/:id': (call) => {
      const robot = find(call, call.params.id);
      if (!robot) return noRobot();
      // Expects the text "true"; anything else, a missing body or a boolean true included,
      // switches it off. The GET above gives the stored boolean back.
      robot.leftEdge = call.json?.attachSideWay === 'true';
      return ok();
    },

    'POST /device/updatename': (call) => {
      const robot = find(call, call.form.id);
      if (!robot) return noRobot();
      // A missing name keeps the old one, but an empty name is taken over.
      robot.name = call.form.name ?? robot.name;
      return ok();
    },
  },
  frames: { padjoy: ({ frame, world }) => steer(world, frame.robotid, frame) },
};
