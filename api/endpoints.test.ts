/*
 * Checks the API functions against a simulated server: each test calls some of them and then looks
 * at what the server received, mostly not at what it answered. The table covers method, path,
 * place of the fields and the "Robot-Id" header; the tests after it cover paths outside the API's
 * prefix, the extra fields of a message request, text answers and uploads. The last ones check the
 * order in which a change and the reads around it end.
 */
import { order } from '@/jest/order';
import { launchSimulators } from '@/simulator/in-test';
import { getUserInfoApi, loginApi, updateUserPicApi } from './account';
import { getAudioCatalogApi, updateAudioApi } from './audio';
import { cleanUpdateApi, getCleanLogsDetailApi, getCleanReportExcelApi } from './clean';
import * as device from './device';
import { getUseragreementApi } from './document';
import {
  getAvailableMapsApi,
  getMapPlanPathApi,
  saveMapPointApi,
  updateMapsApi,
  updatePlanPointAllApi,
} from './map';
import { getMessageNewlistApi } from './message';
import { cloudPort } from './params';
import { getTaskById, saveTask, taskReachableApi } from './task';
import { getUserMsgCnfApi, getUserNotBelongProjectsApi, updateUserMsgCnfApi } from './user';

const sim = launchSimulators();

const me = { openid: '7', token: 'secret' };
const ofRobot = { ...me, id: '101' };
/**
 * Two fields are enough, since only the sending is checked; the cast stands in for the rest.
 * `robotId` has to be there, because the header is expected to repeat it.
 */
const task = { taskId: 'T1', robotId: '101' } as Parameters<typeof saveTask>[0];

/** Where the fields go and for which robot ("null" unless a request names one). */
test.each([
  [
    'a form',
    () => loginApi({ username: 'Ann & Bob', password: 'x' }),
    'POST /account/login',
    { form: { username: 'Ann & Bob' } },
    'null',
  ],
  [
    'the query of a POST',
    () => getUserInfoApi(me),
    'POST /account/userinfo',
    { query: me, form: {} },
    'null',
  ],
  [
    'two forms of one path',
    () => device.taskActionApi({ ...ofRobot, type: 1 }, order),
    'POST /device/taskaction',
    { query: { type: '1' } },
    'null',
  ],
  [
    'two forms of one path',
    () => device.taskactionApi({ ...ofRobot, type: 2 }, order),
    'POST /device/taskaction',
    { json: { type: 2 } },
    'null',
  ],
  [
    'a robot in the header',
    () => device.updateCleanmodeApi({ ...ofRobot, type: 3, mode: '[]' }, order),
    'POST /device/cleanmode/update',
    { form: { id: '101', mode: '[]' } },
    '101',
  ],
  [
    'a robot in the path',
    () => device.getRobotConfigApi('101'),
    'GET /device/robotConfig/101',
    {},
    'null',
  ],
  [
    'JSON by PUT',
    () => device.updateRobotConfigApi('101', { moduleType: '100', attachSideWay: 'true' }, order),
    'PUT /device/robotConfig/101',
    { json: { attachSideWay: 'true' } },
    '101',
  ],
  [
    'JSON by PUT',
    () => updateUserMsgCnfApi({ msgType: '3', turnedOn: false }),
    'PUT /user/msgCnf',
    { json: { msgType: '3', turnedOn: false } },
    'null',
  ],
  ['no query', () => getUserMsgCnfApi(), 'GET /user/msgCnf', { query: {} }, 'null'],
  [
    'no query',
    () => getUserNotBelongProjectsApi(),
    'GET /project/userNotBelongProjects',
    { query: {} },
    'null',
  ],
  [
    'a second argument for the header',
    () => cleanUpdateApi({ ...me, id: 'E1', status: 0 }, '101'),
    'POST /clean/update',
    { form: { id: 'E1', status: '0' } },
    '101',
  ],
  [
    'a record in the header',
    () => getCleanLogsDetailApi({ ...me, id: 'R1' }),
    'POST /clean/logsdetail',
    {},
    'R1',
  ],
  [
    'a list as the body',
    () => getCleanReportExcelApi(['R1', 'R2']),
    'POST /clean/report/excel',
    { json: ['R1', 'R2'] },
    'null',
  ],
  ['a list as the body', () => saveMapPointApi([]), 'POST /map/mapPoint', { json: [] }, 'null'],
  [
    'no null in a query',
    () => taskReachableApi({ robotId: '101', planId: null, taskId: 'T1' }, order),
    'GET /task/plan/reachable',
    { query: { robotId: '101', taskId: 'T1' } },
    'null',
  ],
  [
    'no robot at all',
    () => getMapPlanPathApi({ planId: 'P1', robotId: '101' }),
    'GET /map/plan/path',
    {},
    undefined,
  ],
  [
    'the robot of the body',
    () => updatePlanPointAllApi({ ...me, points: '[]', walls: '[]', planId: 'P1', robotId: '101' }),
    'POST /maps/plan/point/updateall',
    {},
    '101',
  ],
  ['the robot of the body', () => saveTask(task), 'POST /task/task', { json: task }, '101'],
])('%s: %#', async (_, send, request, fields, robotId) => {
  // A refusal by the simulator does not matter here: the request has been recorded by then, and
  // that is what the row is about.
  await send().catch(() => {});
  // Takes the oldest request on record, so the record must be empty when a row starts and the call
  // must send nothing else first.
  const [received] = sim.received.all;
  expect(`${received?.method} ${received?.path}`).toBe(request);
  // A row names just the fields that matter to it; others may be there too. Forms and queries
  // carry text while JSON keeps its types: `type: 1` is expected as "1" in a query, `type: 2` as
  // the number 2 in JSON.
  expect(received).toMatchObject(fields);
  // The text "null" and `undefined` differ: the first is a header that was sent without a robot,
  // the second a header that was not sent at all, as for the plan's path.
  expect(received?.headers['robot-id']).toBe(robotId);
});

test('parameters are read and written at the root of the server', async () => {
  const port = cloudPort('101');
  await port.read(100);
  await port.write(1, { outOfVirtualWalls: false }, order);
  // An array must match in length and order, so these two are the only requests. The read names
  // robot and module in the query, the write has the robot in its path.
  expect(sim.received.all).toMatchObject([
    { method: 'GET', url: '/params/robot?robotId=101&moduleType=100' },
    { method: 'PUT', url: '/params/robot/101' },
  ]);
  // The module's number, given as an argument of its own, ends up in the body beside the values.
  // `toEqual` allows no further field.
  expect(sim.received.all[1]?.json).toEqual({ moduleType: 1, outOfVirtualWalls: false });
});

test('a task is read at the root of the server, and written below its API', async () => {
  await getTaskById({ taskId: 'T1' }).catch(() => {});
  await saveTask(task).catch(() => {});
  // One path, two places: the read goes out without the "/fleetapi" prefix, the write with it.
  expect(sim.received.all.map(({ url }) => url)).toEqual([
    '/task/task?taskId=T1',
    '/fleetapi/task/task',
  ]);
});

test('the newest messages are asked past every cache', async () => {
  // One timestamp is expected three times: in the query, in the form and as a header.
  await getMessageNewlistApi({ ...me, timestamp: '99' });
  expect(sim.received.last('/message/newlist')).toMatchObject({
    query: { timestamp: '99' },
    form: { timestamp: '99', openid: '7' },
    headers: { timestamp: '99', pragma: 'no-cache' },
  });
});

test('a document is text, in the language asked for', async () => {
  // A tag's opening bracket is enough to tell that the answer came through as a string of markup.
  expect(await getUseragreementApi('en_US')).toContain('<');
  expect(sim.received.last('/about/useragreement')?.query).toEqual({ lang: 'en_US' });
});

test('a picture goes as a file', async () => {
  const form = new FormData();
  form.append('image', new Blob(['png'], { type: 'image/png' }), 'me.png');
  await updateUserPicApi(form).catch(() => {});
  // The name is the third argument of `append`, so it arrives only if the form is sent as
  // multipart data with its file intact.
  expect(sim.received.last('/account/updateuserinfo')?.files).toMatchObject([{ name: 'me.png' }]);
});

test.each([
  [
    'voice prompts',
    '/audio/update',
    () => updateAudioApi(new FormData(), '101', order),
    getAudioCatalogApi,
  ],
  [
    'maps',
    '/maps/update',
    () => updateMapsApi({ robot_id: '101', id: '11', name: 'Lobby', is_use: 1 }, order),
    getAvailableMapsApi,
  ],
])('%s wait for a change of their own robot alone', async (_, path, change, read) => {
  // Holds back the answer to the change alone, so that both reads could overtake it if nothing
  // made them wait.
  sim.answer({ path, delay: 200 });
  const ended: string[] = [];
  // Passed for success and for failure, so a change that is refused counts as ended too.
  const note = (name: string) => () => ended.push(name);
  // The change has to be called first: a read waits for the writes that are already under way when
  // it is asked for.
  await Promise.all([
    change().then(note('change'), note('change')),
    read({ robotId: '101' }).then(note('101')),
    read({ robotId: '102' }).then(note('102')),
  ]);
  // Robot 102 has no change pending, so its read ends first although it was called last. The read
  // of 101 starts after the delayed change and therefore ends after it.
  expect(ended).toEqual(['102', 'change', '101']);
});
