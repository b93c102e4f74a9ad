/*
 * Defines what the automatic check looks at and how each part is judged. The robot's report is
 * first read into sections that are safe to index, then each item's judge picks its own fields
 * from them and returns a verdict with a text. Small factories make the common kinds of item, and
 * the lists at the end group items for the models' catalogues. Judges keep no state and send
 * nothing, so they can be run on any report.
 */
import type { SelfCheckReport } from '@/api-locale/device-check';
import { toSafeNumber } from '@/lib/values';
import type { TextKey } from '@/locales';
import { isRecord, type RobotRecord, readRecord } from '@/stores/locale/readers';
import { at, type CheckItem, type Place } from './items';

export interface CheckResult {
  isGood: boolean;
  /** A reading, or a text key. */
  text: string;
  /** Which error it is, where the robot tells. */
  code?: string;
}

/** What the robot reported; a missing section is empty. */
interface Findings {
  communication: RobotRecord;
  hardware: RobotRecord;
  /** Both, with those of the navigation. */
  all: RobotRecord;
}

export interface AutoCheckItem extends CheckItem {
  judge(found: Findings): CheckResult;
}

const section = (value: unknown) => (isRecord(value) ? value : {});

/**
 * A section that is absent or not a record becomes empty, so judges can read fields without
 * guards. In the merged record a later section wins where names collide: navigation over hardware
 * over communication.
 */
export function readReport(report: SelfCheckReport | null | undefined): Findings {
  const communication = section(report?.communicationCheck);
  const hardware = section(report?.hardwareCheck);
  const navigation = section(report?.navigationCheck);
  return { communication, hardware, all: { ...communication, ...hardware, ...navigation } };
}

const BAD: CheckResult = { isGood: false, text: 't_exceptions' };

/**
 * The flag decides by truthiness, so a missing one is a fault. Only a null or missing value turns
 * into '--'; a 0 is kept and reads '0%'.
 */
const reading = (isGood: unknown, value: unknown, unit = ''): CheckResult =>
  isGood ? { isGood: true, text: `${value ?? '--'}${unit}` } : BAD;

/** Some readings stand for something else than a distance. */
function distance(isGood: unknown, metres: unknown): CheckResult {
  const value = toSafeNumber(metres);
  // The flag must hold and the value must not be -1. -2 is still good but has no distance to show;
  // other values are metres, so 0.4567 gives 457mm.
  if (!isGood || value === -1) return BAD;
  return { isGood: true, text: value === -2 ? 't_no_data' : `${Math.round(value * 1000)}mm` };
}

// Each is named by the field that tells of it.

/** Works, or doesn't. */
export const part = (field: string, name: TextKey, position?: TextKey): AutoCheckItem => ({
  name,
  position,
  // Reads the merged record, so it doesn't matter in which section the robot puts the field. A
  // missing field, false or 0 is a fault.
  judge: ({ all }) => (all[field] ? { isGood: true, text: 't_device_check_normal' } : BAD),
});

/** Can be taken out. */
export const removable = (field: string, name: TextKey, needs: string): AutoCheckItem => ({
  name,
  needs,
  // Being absent has its own text, but it still counts among the faults.
  judge: ({ all }) =>
    all[field]
      ? { isGood: true, text: 't_device_check_installed' }
      : { isGood: false, text: 't_device_check_not_installed' },
});

export const ultrasonic = (field: string, place: Place, needs?: string): AutoCheckItem => ({
  name: 't_device_check_item_ultrasonic',
  position: at(place),
  needs,
  judge({ hardware }) {
    // Here the pass mark is a code in a neighbouring field: for front it is frontException. Only
    // the text '00' passes; another code is shown with the fault, and a missing one becomes an
    // empty text.
    const code = hardware[`${field}Exception`];
    return code === '00'
      ? reading(true, hardware[field], 'mm')
      : { ...BAD, code: String(code ?? '') };
  },
});

export const lineLaser = (field: string, place: Place, needs: string): AutoCheckItem => ({
  name: 't_device_check_item_line_laser',
  position: at(place),
  needs,
  // One name is used twice: as the flag in the hardware section and as the key of the distance
  // inside lineLaserData.
  judge: ({ hardware }) =>
    distance(hardware[field], readRecord(hardware, 'lineLaserData')?.[field]),
});

const camera = (field: string, place: 'top' | 'bottom'): AutoCheckItem => ({
  name: 't_device_check_item_structured_light_camera',
  position: at(place),
  // Unlike the lasers, the distance isn't filed under the flag's name but under up or down.
  judge: ({ hardware }) =>
    distance(
      hardware[field],
      readRecord(hardware, 'structuredLightData')?.[place === 'top' ? 'up' : 'down'],
    ),
});

/** The reading is the pass mark, too. */
const contact = (field: string, place: Place): AutoCheckItem => ({
  name: 't_device_check_item_contact_temperature',
  position: at(place),
  // A temperature of 36 passes and reads 36℃; a missing one or 0 is a fault.
  judge: ({ hardware }) => reading(hardware[field], hardware[field], '℃'),
});

// What several models have in common.

export const BATTERY_AND_TANKS: AutoCheckItem[] = [
  {
    name: 't_electricity',
    judge: ({ hardware }) => reading(hardware.bmsNoException, hardware.batteryPercent),
  },
  {
    name: 't_device_check_item_clean_water_sensor',
    judge: ({ hardware }) => reading(hardware.freshWaterNoException, hardware.freshWater, '%'),
  },
  {
    name: 't_device_check_item_dirty_water_sensor',
    // Some robots misspell it.
    judge: ({ hardware }) =>
      reading(
        hardware.sewageWaterNoException ?? hardware.seewageWaterNoException,
        hardware.sewageWater ?? hardware.seewageWater,
        '%',
      ),
  },
];

const upperCamera = camera('frontStructuredLightCamera', 'top');
const lowerCamera = camera('structuredLightCamera', 'bottom');

export const CAMERAS = [upperCamera, lowerCamera];

/**
 * Copies with a condition added, so the plain cameras above stay free of it while both share one
 * judge.
 */
export const OPTIONAL_CAMERAS: AutoCheckItem[] = [
  { ...upperCamera, needs: 'hasFrontStructuredLightCamera' },
  { ...lowerCamera, needs: 'hasStructuredLightCamera' },
];

export const POSITIONING = [
  part('imu', 't_device_check_item_imu'),
  part('lidar2D', 't_device_check_item_lidar_2d'),
];

export const LIGHT_BELT = part('lightBelt', 't_device_check_item_light_belt');

export const DUST_BOX = removable(
  'rollerVacReign',
  't_device_check_item_vacuum_dust_box_component',
  'hasRollerVacReign',
);

export const HUB_MOTORS = [
  part('hubMotorLeft', 't_device_check_item_left_hub_motor'),
  part('hubMotorRight', 't_device_check_item_right_hub_motor'),
];

export const CLEANING_MOTORS = [
  part('rollerBrushMotor', 't_device_check_item_roller_motor'),
  part('liftingMotor', 't_device_check_item_lift_motor'),
];

export const CHARGING_CONTACTS = [
  contact('chargeContactTemperature', 'top'),
  contact('chargeContactTemperatureDown', 'bottom'),
];

export const COMMUNICATION = [
  part('upLowComputer', 't_device_check_item_upper_lower_communication'),
  part('frontBackend', 't_device_check_item_front_backend_communication'),
  part('navigationBackend', 't_device_check_item_navigation_backend_communication'),
];

export const NAVIGATION = [
  part('fusionDetection', 't_device_check_item_perception_detection'),
  part('globalPlanner', 't_device_check_item_global_planner'),
  part('localPlanner', 't_device_check_item_local_planner'),
  part('autoReturn', 't_device_check_item_auto_charge'),
  part('elevatorControl', 't_elevator_control'),
  part('chassisControl', 't_device_check_item_chassis_control'),
  part('location', 't_device_check_item_location'),
  part('mapping', 't_device_check_item_mapping'),
];

export const NETWORK: AutoCheckItem[] = [
  part('netWork4G', 't_device_check_item_network_connection'),
  part('network4gRouting', 't_device_check_item_router_connection'),
  {
    name: 't_device_check_item_server_connection',
    // Shows the server's name as the reading, or '--' when the connection holds but no name came.
    judge: ({ communication }) => reading(communication.serverConnection, communication.serverName),
  },
];

export const LORA: AutoCheckItem = {
  name: 't_device_check_item_lora_module',
  // The module's type is both flag and text, so a robot that reports none has a fault here.
  judge: ({ hardware }) => reading(hardware.loraType, hardware.loraType),
};
