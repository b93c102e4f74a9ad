/*
 * Answers the self-check requests: a full report, tests of single motors and station parts, and
 * calibrations. The report mixes fixed values with ones read from the robot and `world`, so
 * battery, water, position and internet agree with the status frames. Tests go through `turnMotor`
 * and `turnStationPart`, whose reason for refusal `done` makes into an answer. The calibrations
 * give set results, with successes and failures side by side.
 */
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import type { World } from '../world';
import { itself, type RobotUser } from '../world/local-robot';
import { turnMotor, turnStationPart } from '../world/self-check';

/**
 * Both functions whose result comes here return a reason when they refuse and undefined when they
 * have done their work.
 */
const done = (why: string | undefined) => (why ? refuse(400, why) : ok());

/**
 * Sets each name to true: `working('imu', 'lidar2D')` gives { imu: true, lidar2D: true }. The
 * names become fields of the answer just as they are spelt here.
 */
const working = (...parts: string[]) => Object.fromEntries(parts.map((part) => [part, true]));

/** Three parts of each model fail: a sensor ahead, the lift and the way to the elevators. */
function report(world: World) {
  // Read at each request, so the report follows the robot. `isLost` is turned round below: a lost
  // robot has `location` false.
  const { battery, freshWater, sewageWater, isLost } = itself(world);
  // The order counts, because the index gives the reading, 350 + 10 × index:
  // `frontUltrasonicLidar` has 350 and `leftUltrasonicLidar`, at index 4, has 390. The first entry
  // also gets the code '03' and the others '00', so a new first entry would become the failing
  // sensor. The pairs are typed as a mix of text and number, hence `Number(index)` further down.
  const ultrasonic = [
    'front',
    'frontLeft',
    'frontRight',
    'frontMidRight',
    'left',
    'right',
    'backend',
    'backRight',
  ].map((place, index) => [`${place}UltrasonicLidar`, index]);
  // `liftingMotor` and `elevatorControl` are false whatever the world holds. `serverConnection`
  // and `netWork4G` follow the internet and `location` follows the robot, so further checks fail
  // when it is offline or lost. Each ultrasonic sensor becomes two fields, a reading and a code
  // whose name ends in `Exception`.
  return {
    communicationCheck: {
      ...working('upLowComputer', 'frontBackend', 'navigationBackend'),
      serverConnection: world.hasInternet,
      serverName: 'Fleet server',
    },
    hardwareCheck: {
      ...working('bmsNoException', 'freshWaterNoException', 'seewageWaterNoException'),
      ...working('structuredLightCamera', 'frontStructuredLightCamera', 'rearCamera'),
      ...working('imu', 'lidar2D', 'lightBelt', 'powerBoard', 'vacLiftingMotor'),
      ...working('hubMotorLeft', 'hubMotorRight', 'rollerBrushMotor'),
      ...working('rollerVacReign', 'rollerFloorRegin', 'gasketFloorRegin', 'filterSewageRegin'),
      ...working('lineLaserLeft', 'lineLaserRight', 'lineLaserLeftFront', 'lineLaserRightFront'),
      liftingMotor: false,
      batteryPercent: battery,
      freshWater,
      seewageWater: sewageWater,
      structuredLightData: { up: 1.352, down: 0.3 },
      // Nothing in reach.
      lineLaserData: {
        lineLaserLeft: 0.4567,
        lineLaserRight: -2,
        lineLaserLeftFront: 0.8,
        lineLaserRightFront: 0.82,
      },
      ...Object.fromEntries(
        ultrasonic.flatMap(([name, index]) => [
          [name, 350 + 10 * Number(index)],
          [`${name}Exception`, index === 0 ? '03' : '00'],
        ]),
      ),
      chargeContactTemperature: 31,
      chargeContactTemperatureDown: 30,
      loraType: 'E22',
    },
    navigationCheck: {
      ...working('laserDetection', 'fusionDetection', 'globalPlanner', 'localPlanner'),
      ...working('autoReturn', 'chassisControl', 'mapping', 'network4gRouting'),
      elevatorControl: false,
      location: !isLost,
      netWork4G: world.hasInternet,
    },
  };
}

/**
 * Query values are text, so only 'true' switches a part on. A missing `isForward` stays undefined,
 * which lets `turnMotor` tell no direction from backwards. For `/robot/calibration`, `tofType` '1'
 * succeeds with 1.5 and any other value fails with `errorInfo`. The line lasers show three cases:
 * measured, not open, and open with an error code but no value.
 */
export const selfCheck: Family<RobotUser> = {
  signedIn: {
    'GET /robot/autoSelfCheck': ({ world }) => ok(report(world)),

    'GET /robot/motorSelfCheck': ({ world, query: { motorType, enable, isForward } }) =>
      done(
        turnMotor(
          world,
          itself(world),
          Number(motorType),
          enable === 'true',
          isForward === undefined ? undefined : isForward === 'true',
        ),
      ),
    'GET /robot/baseStationControl': ({ world, query }) =>
      done(turnStationPart(world, Number(query.componentType), query.enable === 'true')),

    'GET /robot/manualLightSelfCheck': () => ok(null, 'The lights have shown all colours'),
    'GET /robot/speaker': () => ok(),
    'PUT /robot/sysClock': ({ world }) =>
      world.hasInternet ? ok() : refuse(400, 'The robot has no internet'),

    // The lower camera can't be calibrated.
    'GET /robot/calibration': ({ query }) =>
      ok(
        query.tofType === '1'
          ? { sensorExist: true, operationResult: true, calibrationValue: 1.5 }
          : { sensorExist: true, operationResult: false, errorInfo: ['16,8'] },
      ),
    'GET /robot/calibration/waterSensor': () => ok(),
    'GET /robot/lineLaserCalibration': () =>
      ok({
        lineLaserCalibrationValue: [
          { open: true, errorCode: 0, calibrationValue: 0.5 },
          { open: false },
          { open: true, errorCode: 2 },
          { open: true, errorCode: 0, calibrationValue: 1.234 },
        ],
      }),
  },
};
