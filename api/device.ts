import { ROBOT_MODULES_CONFIG as MODULE } from '@/config/robot-states';
import type { Order } from '@/lib/order';
import { afterWrites, writing } from '@/lib/writes';
import { type CloudMapRecord, plansOf } from './map';
import { moduleOf } from './params';
import { wearPartsOf } from './robot';
import { type AskedBy, withUser } from './session';
import { askForm, getQuery, postForm, postJson, postQuery, putJson } from './verbs';

/** A robot's requests, most of which name it by `id`. */
type OfRobot = AskedBy & { id: string };

/** What a robot's software can do; a flag that it does not know is absent. */
export type RobotFeatureFlags = Readonly<Record<string, unknown>>;

/** A robot as the fleet server reports it. */
export interface CloudRobotInfo {
  id?: string;
  /** Serial number; its tenth and eleventh characters are the product code. */
  sn?: string;
  name?: string;
  /** The model's name. */
  type?: string;
  /** Shown as it is sent: "Online". */
  online?: string;
  /** Address of its picture, or "". */
  avatar?: string;
  /** A `ROBOT_STATE_CODE`, as a number or its text; 0 is offline. */
  robotStatus?: number | string;
  work_status?: string;
  /** 1: remote control, 2: by itself. */
  navStatus?: number;
  /** Percent, as the two tanks. */
  battery?: number;
  freshWater?: number;
  sewageWater?: number;
  /** It knows where it is on its map. */
  location?: boolean;
  /** Of the map that it drives on; some servers send none. */
  mapId?: string;
  mapRecording?: boolean;
  /** 0: none, 3: running, 4: completed, 5: failed. */
  mapRetouchingStatus?: number;
  /** Percent. */
  mapRetouchingProgress?: number;
  /** It is pushed by hand during an emergency stop. */
  emergencyStopManual?: boolean;
  haveTaskRunning?: boolean;
  /** The running task; its figures have several names. */
  clean?: Record<string, unknown> | null;
  /** All that it has ever cleaned. */
  total?: { area: number; hour: number; count: number };
  robotFeature?: RobotFeatureFlags | null;
}

export interface DeviceUsemapData {
  robot_name?: string;
  /** Address of the map's picture. */
  image_url?: string;
  name?: string;
  /** The robot's current map; absent when it has none. */
  mapinfo?: CloudMapRecord;
}

export const TaskActionType = { CONTINUE: 0, PAUSE: 1, END: 2, RECHARGE: 3 } as const;

export interface CleanModeGear {
  /** "1" and "2" are the two tabs of the gear screens. */
  id: string;
  name: string;
  /** One slider each; spelt as the server does. Ids and values come as texts or numbers. */
  vaule: { id: string | number; name: string; value: string | number }[];
}

export interface RecordMapPayload extends AskedBy {
  /** The robot. */
  id: string;
  /** 0: start, 1: finish, 2: cancel. */
  status: 0 | 1 | 2;
  /** 1: with identification triangles, 0: without, 2: incremental recording. */
  pillar: 0 | 1 | 2;
  floor: number | string;
  name: string;
  /** At the start of an incremental recording: 2, and the map being extended. */
  type?: 2;
  originMapId?: string;
}

/** A wear part of a robot. */
export interface DeviceMaterialItem {
  /** The robot's. */
  id: string;
  /** Which part it is: a number, or its text. */
  type: number | string;
  name: string;
  /** How much of its life is left. */
  percent: number;
  /** Address of its picture, or "". */
  icon?: string;
  /** Hours. */
  work?: number;
  title?: string;
  info?: string;
  suggest?: string;
}

export interface HardwareSensor {
  /** "tof", "line_laser" and others. */
  sensorType: string;
  positionName: string[];
}

const forRobot = (robotId: string) => ({ headers: { 'Robot-Id': robotId } });

/** The user's current robot, or the one named. */
export const getDeviceUseStatusApi = (
  data: AskedBy & { robotId?: string } = {},
  options?: { silent?: boolean; isNeeded?: boolean; signal?: AbortSignal },
) => askForm<CloudRobotInfo>('/device/usestatus', withUser(data), options);

export const getDeviceUsemapApi = (data: OfRobot) =>
  askForm<DeviceUsemapData>('/device/usemap', withUser(data));

/** Makes the robot the user's current one. */
export const setDeviceSwitchApi = (params: OfRobot) =>
  postQuery('/device/switchto', withUser(params));

export const cleanModeCurupdate = (
  data: OfRobot & {
    /** Gear value. */
    strong: number;
    /** 1: apply this gear, 0: clear the current one. */
    status: 0 | 1;
    /** Task mode. */
    type: number;
  },
  order: Order,
) => postForm('/device/cleanmode/curupdate', withUser(data), order);

/** `type` is a `TaskActionType`. */
export const taskActionApi = (params: OfRobot & { type: number }, order: Order) =>
  postQuery('/device/taskaction', withUser(params), order);

/** Ends the running task (`type` 2). */
export const taskactionApi = (data: OfRobot & { type: 2 }, order: Order) =>
  postJson('/device/taskaction', withUser(data), order);

/** `id` is the robot's serial number here. */
export const getDeviceInfoApi = (data: OfRobot) =>
  askForm<{ hardware: Record<string, unknown> }>('/device/info', withUser(data));

/** The screen shows a refusal itself. */
export const deviceUpdatenameApi = (data: OfRobot & { name: string }) =>
  postForm('/device/updatename', withUser(data), { showBusinessError: false });

/** `type` 1: remote control on, 2: off. */
export const switchNavModeApi = (params: OfRobot & { type: 1 | 2 }, order: Order) =>
  postQuery('/device/switchnavmode', withUser(params), { keepalive: true, ...order });

/** `type` 1: start relocalisation, 0: cancel it. The result comes over the realtime channel. */
export const deviceMapinitApi = (data: OfRobot & { type: 0 | 1; status: 1 }, order: Order) =>
  postForm('/device/mapinit', withUser(data), order);

/** `trajOptMaxVel`: the top path speed in m/s. */
export const getPlannerConfigApi = (robotId: string) =>
  getQuery<{ trajOptMaxVel: number }>(`/device/plannerConfig/${robotId}`, {}, forRobot(robotId));

/** After a cancel its plan is removed: a list of plans waits for both. */
export const controlRecordPlanApi = (
  params: AskedBy & {
    robotId: string;
    /** The plan. */
    id?: string;
    /** Smallest distance of two recorded points, metres. */
    interval: string | number;
    /** 0: start, 1: finish, 2: cancel. */
    status: 0 | 1 | 2;
  },
  order: Order,
) => writing(plansOf(params.robotId), postQuery('/device/recordplan', withUser(params), order));

export const controlRecordMapApi = (data: RecordMapPayload, order: Order) =>
  postForm('/device/recordmap', withUser(data), order);

/** `attachSideWay`: clean edges with the left side, else with the right. */
export const getRobotConfigApi = (robotId: string) =>
  afterWrites(moduleOf(robotId, MODULE.ROBOT_CONFIG), () =>
    getQuery<{ attachSideWay: boolean }>(`/device/robotConfig/${robotId}`),
  );

export const updateRobotConfigApi = (
  robotId: string,
  data: { moduleType: '100'; attachSideWay: 'true' | 'false' },
  order: Order,
) =>
  writing(
    moduleOf(robotId, MODULE.ROBOT_CONFIG),
    putJson(`/device/robotConfig/${robotId}`, data, {
      headers: { 'Content-Type': 'application/json; charset=utf-8', 'Robot-Id': robotId },
      ...order,
    }),
  );

export const getDeviceHardwareConfigApi = (params: { robotId: string }, signal?: AbortSignal) =>
  getQuery<{ sensors: HardwareSensor[] }>('/device/hardwareConfig', params, { signal });

type OfMode = OfRobot & { type: number | string };
const gearsOf = ({ id, type }: OfMode) => `gears ${type} of ${id}`;

export function getCleanmodeApi(data: OfMode) {
  const fields = withUser(data);
  return afterWrites(gearsOf(data), () =>
    askForm<CleanModeGear[]>('/device/cleanmode/get', fields, forRobot(data.id)),
  );
}

/** `mode` is the JSON text of the whole gear list, edited or not. */
export const updateCleanmodeApi = (data: OfMode & { mode: string }, order: Order) =>
  writing(
    gearsOf(data),
    postForm('/device/cleanmode/update', withUser(data), { ...forRobot(data.id), ...order }),
  );

export const recoveryCleanmodeApi = (data: OfMode, order: Order) =>
  writing(
    gearsOf(data),
    postForm('/device/cleanmode/recovery', withUser(data), { ...forRobot(data.id), ...order }),
  );

export const recoveryBatteryApi = (data: { id: string }, order: Order) =>
  writing(
    moduleOf(data.id, MODULE.ROBOT_CONFIG),
    postForm('/device/battery/recovery', data, { ...forRobot(data.id), ...order }),
  );

export const recoveryTemperatureApi = (data: { id: string }, order: Order) =>
  writing(
    moduleOf(data.id, MODULE.TEMPERATURE_CONFIG),
    postJson('/device/temperature/recovery', data, { ...forRobot(data.id), ...order }),
  );

export function getDeviceMaterialApi(
  data: AskedBy & { id?: string; page: number; pageSize: number },
) {
  const fields = withUser(data);
  return afterWrites(wearPartsOf(data.id), () =>
    askForm<DeviceMaterialItem[]>('/device/material/get', fields),
  );
}
