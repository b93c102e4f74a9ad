/*
 * Reads and changes the settings of a robot: module parameters, battery and temperature
 * thresholds, and the gears of its cleaning modes. Each handler runs inside about, which finds the
 * robot and refuses when it is unknown or offline, so the callbacks can count on a robot within
 * reach. Gears are kept in world.gears under a key of robot id and type; the other settings go
 * through the functions of the world's params module.
 */
import { ROBOT_MODULES_CONFIG } from '@/config/robot-states';
import type { Call, Family } from '../family';
import { ok, type Reply, refuse } from '../wire';
import { hardware } from '../world/hardware';
import { changeParams, gearsOf, paramsOf, restoreParams } from '../world/params';
import type { User } from '../world/people';
import { type Robot, STATE } from '../world/robots';

/** Answers for the robot of this id, which has to be within reach. */
function about({ world }: Call, id: string | undefined, answer: (robot: Robot) => Reply) {
  const robot = world.robots.find((each) => each.id === id);
  if (!robot) return refuse(400, 'No such robot');
  // The callback runs only past this check, so nothing is read from or written to an offline
  // robot.
  return robot.state === STATE.offline ? refuse(400, 'The robot is out of reach') : answer(robot);
}

/**
 * Turns the convention of changeParams into a reply: a text is the reason for a refusal, nothing
 * means success.
 */
const done = (why: string | undefined) => (why ? refuse(400, why) : ok());

/**
 * Gives undefined for missing text, broken JSON, a value that is not an array and an empty array,
 * so the caller needs a single check. The items themselves are not looked at.
 */
function readGears(text: string | undefined) {
  try {
    const gears = JSON.parse(text ?? '');
    return Array.isArray(gears) && gears.length > 0 ? gears : undefined;
  } catch {}
}

export const params: Family<User> = {
  signedIn: {
    'GET /params/robot': (call) =>
      about(call, call.query.robotId, (robot) => {
        const values = paramsOf(call.world, robot, call.query.moduleType);
        return values ? ok(values) : refuse(400, 'The robot has no such module');
      }),
    'PUT /params/robot/:id': (call) =>
      about(call, call.params.id, (robot) =>
        done(changeParams(call.world, robot, call.json ?? {})),
      ),

    'POST /device/battery/recovery': (call) =>
      about(call, call.form.id, (robot) => {
        const { ROBOT_CONFIG } = ROBOT_MODULES_CONFIG;
        const names = ['lowBatteryThreshold', 'highBatteryThreshold', 'autoCharge'];
        // Only the named parameters go back; others of the same module keep their values.
        restoreParams(call.world, robot, ROBOT_CONFIG, names);
        return ok();
      }),
    'POST /device/temperature/recovery': (call) =>
      about(call, call.json?.id, (robot) => {
        const { TEMPERATURE_CONFIG } = ROBOT_MODULES_CONFIG;
        const names = ['lowTemperatureThreshold', 'highTemperatureThreshold'];
        restoreParams(call.world, robot, TEMPERATURE_CONFIG, names);
        return ok();
      }),

    'POST /device/cleanmode/get': (call) =>
      about(call, call.form.id, (robot) => ok(gearsOf(call.world, robot, call.form.type))),
    'POST /device/cleanmode/update': (call) =>
      about(call, call.form.id, (robot) => {
        const gears = readGears(call.form.mode);
        if (!gears) return refuse(400, 'There are no gears');
        // Robot r1 with type 2 is stored under "r1 2". The recovery below has to build the same
        // key, or it would delete nothing.
        call.world.gears.set(`${robot.id} ${call.form.type}`, gears);
        return ok();
      }),
    'POST /device/cleanmode/recovery': (call) =>
      about(call, call.form.id, (robot) => {
        // Drops the stored entry instead of writing defaults over it. Deleting a missing key does
        // no harm, so a repeated recovery succeeds too.
        call.world.gears.delete(`${robot.id} ${call.form.type}`);
        return ok();
      }),

    'GET /device/hardwareConfig': (call) =>
      about(call, call.query.robotId, (robot) => ok(hardware(robot))),
  },
};
