/*
 * Changes settings through the fleet server's client and checks what the robot's own client then
 * reports, and the other way round for the gears of a mode. Each test begins with a fresh scene
 * and new sign-ins. After that its steps depend on each other, since a restored default shows only
 * against a value changed before.
 */
import {
  getCleanmodeApi,
  recoveryCleanmodeApi,
  recoveryTemperatureApi,
  updateCleanmodeApi,
} from '@/api/device';
import { cloudPort } from '@/api/params';
import {
  getRobotModeConfig,
  getRobotParam,
  resetChassisParam,
  setRobotModeConfig,
} from '@/api-locale/robot';
import { ROBOT_MODULES_CONFIG as MODULE } from '@/config/robot-states';
import { order } from '@/jest/order';
import { useUserStore } from '@/stores';
import { useLocaleUserStore } from '@/stores/locale/user-store';
import { launchSimulators } from './in-test';

const sim = launchSimulators();
const { read, write } = cloudPort('101');

/** Signed in on both, with the robot of a scene. */
async function begin(scene?: string) {
  // The reset comes before the sign-ins, so that both sessions belong to the world the test uses.
  sim.reset(scene);
  await useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  await useLocaleUserStore.getState().login({ account: 'demo', password: 'demo' });
}

/** What the robot itself says. */
const onRobot = async (moduleType: number) => (await getRobotParam({ moduleType })).data;

test('what the fleet server changes, the robot holds, until its defaults come back', async () => {
  await begin();
  // The speed goes out as text and is held as a number: "0.6" comes back as 0.6.
  await write(MODULE.LOCAL_PLANNER, { trajOptMaxVel: '0.6' }, order);
  // The mode decides which field of the robot is set: with modeType 4, pathWidth becomes
  // pushDustPathWidth.
  await write(MODULE.COVERAGE_PLANNER, { pathWidth: 0.5, modeType: 4 }, order);
  await write(MODULE.TEMPERATURE_CONFIG, { lowTemperatureThreshold: 41 }, order);
  expect(await onRobot(MODULE.LOCAL_PLANNER)).toMatchObject({ trajOptMaxVel: 0.6 });
  expect(await onRobot(MODULE.COVERAGE_PLANNER)).toMatchObject({ pushDustPathWidth: 0.5 });
  expect(await onRobot(MODULE.TEMPERATURE_CONFIG)).toMatchObject({ lowTemperatureThreshold: 41 });

  await recoveryTemperatureApi({ id: '101' }, order);
  // The 41 written above gives way to the default of 50.
  const { data } = await read(MODULE.TEMPERATURE_CONFIG);
  expect(data).toEqual({ lowTemperatureThreshold: 50, highTemperatureThreshold: 70 });

  jest.spyOn(console, 'warn').mockImplementation();
  expect(await write(MODULE.ROBOT_CONFIG, { noSuchKey: 1 }, order)).toMatchObject({ code: 400 });
});

test('the gears of a mode are the same on both servers', async () => {
  await begin('z7ozi');
  const ofMode = { id: '101', type: 4 };
  const pressure = async () => {
    const { data } = await getRobotModeConfig({ moduleType: 0, modeType: 4 });
    return data.map(({ paramsChassisItem }) => paramsChassisItem);
  };
  const { data: gears } = await getCleanmodeApi(ofMode);
  // Ids are compared as text, so a numeric 8 and "8" both match.
  const item = gears[1]!.vaule.find(({ id }) => `${id}` === '8')!;
  item.value = 33;
  // The whole list of gears is sent, though only one value in the second gear has changed. The
  // first gear must therefore keep its 1.
  await updateCleanmodeApi({ ...ofMode, mode: JSON.stringify(gears) }, order);
  expect(await pressure()).toMatchObject([{ brushMotorPressureB: 1 }, { brushMotorPressureB: 33 }]);

  // Intensity 1 is the first gear: the 7 set here turns up in changed[0].
  const ofLevel = { modeType: 4, cleanIntensityType: 1 };
  const paramsChassisItem = { brushMotorPressureB: 7 };
  await setRobotModeConfig({ moduleType: 0, ...ofLevel, paramsChassisItem }, order);
  const { data: changed } = await getCleanmodeApi(ofMode);
  expect(changed[0]!.vaule).toContainEqual({ ...item, value: 7 });
  // This reset covers one gear. The first goes from 7 back to 1, while the second keeps its 33.
  await resetChassisParam(ofLevel, order);
  expect(await pressure()).toMatchObject([{ brushMotorPressureB: 1 }, { brushMotorPressureB: 33 }]);

  await recoveryCleanmodeApi(ofMode, order);
  // Restoring the mode reaches the second gear too, from 33 to 2. The empty object matches
  // whatever the first gear holds.
  expect(await pressure()).toMatchObject([{}, { brushMotorPressureB: 2 }]);
});
