/*
 * Holds the calibrations and the clock setting that a user can start by hand. Each asks for
 * confirmation first and sends nothing when that is declined, then sends one command to the given
 * robot and reports how it went. Camera and laser answers are turned into lines of translated text
 * for an alert; the water sensor and the clock only tell the outcome.
 */
import {
  type CameraCalibration,
  getCheckWaterBox,
  getLineLaserCalibration,
  getTimeAligned,
  type LaserCalibration,
  tofChecking,
} from '@/api-locale/device-check';
import { isAccepted } from '@/components/page/answers';
import { type Addressee, command } from '@/components/robot/command';
import { tellOutcome } from '@/components/robot/outcome';
import { toSafeNumber } from '@/lib/values';
import { composedKey, i18n, type TextKey } from '@/locales';
import { confirmAppAlert, showAppAlert } from '@/stores/feedback/alert';
import { isRecord } from '@/stores/locale/readers';
import { at, type Place } from './items';

const tell = (title: TextKey, lines: string[]) =>
  showAppAlert({ title, messageLines: lines.map((text) => ({ text })) });

/** Errors that have one text together. */
const COMBINED = [
  [8, 16, 128],
  [64, 256],
  [512, 1024],
];

/** The text keys of a camera's errors, which it tells in any order. */
function cameraErrors(codes: number[]): string[] {
  const given = new Set(codes);
  // Deleting while filtering moves a code out of the set, so what remains there has a text of its
  // own. This must run before the next statement spreads the set. The codes 16, 4, 8 give
  // tof_error_4 and tof_error_8_16: within a group the table sets the order, not the robot.
  const groups = COMBINED.map((group) => group.filter((code) => given.delete(code)));
  return [...[...given].map((code) => [code]), ...groups]
    .filter((group) => group.length > 0)
    .map((group) => `tof_error_${group.join('_')}`);
}

function cameraResult(found: CameraCalibration | null): string[] {
  // Accepts either spelling of the field. Without a sensor, or without any answer, there is
  // nothing to report.
  if (!(found?.senorExist ?? found?.sensorExist)) return [i18n.t('t_no_data')];
  if (found?.operationResult) {
    const angle = toSafeNumber(found.calibrationValue).toFixed(2);
    return [
      i18n.t('t_device_check_calibration_success'),
      i18n.t('t_device_check_tof_calibration_angle', { angle }),
    ];
  }
  // Only the first entry is read, a list such as '8,16'. Blank pieces are removed before the
  // conversion because Number('') is 0 and would pass as a code.
  const info = Array.isArray(found?.errorInfo) ? found.errorInfo[0] : undefined;
  const codes = String(info ?? '')
    .split(',')
    .filter((piece) => piece.trim())
    .map(Number)
    .filter(Number.isFinite);
  return [
    i18n.t('t_device_check_calibration_failed'),
    ...cameraErrors(codes).map((key) => i18n.t(composedKey(key))),
  ];
}

/** `distance` to a wall, in centimetres. */
export const calibrateCamera = (tofType: 0 | 1, distance: number) => async (to: Addressee) => {
  const message = i18n.t('t_device_check_tof_calibration_confirm_message', { val: distance });
  if (!(await confirmAppAlert({ message }))) return;
  const request = command(to, 'set', (order) => tofChecking({ tofType }, order));
  // The request is one promise awaited twice, so reading its data afterwards doesn't send the
  // command again.
  if (!(await isAccepted(request))) return;
  tell('t_tip', cameraResult((await request).data));
};

const LASER_ERRORS: Record<number, TextKey> = {
  1: 't_linear_laser_tip2',
  2: 't_linear_laser_tip3',
};

function laserResult(found: unknown): string {
  // A missing error code becomes -1, which is neither success nor in the table, and so ends in the
  // general error text.
  const { open, errorCode = -1, calibrationValue }: LaserCalibration = isRecord(found) ? found : {};
  if (open !== true) return i18n.t('t_no_data');
  return errorCode === 0
    ? toSafeNumber(calibrationValue).toFixed(2)
    : i18n.t(LASER_ERRORS[errorCode] ?? 't_linear_laser_tip1');
}

/** `lasers`: which of the robot's list is where. */
export const calibrateLasers = (lasers: { [At in Place]?: number }) => async (to: Addressee) => {
  const message = i18n.t('t_linear_laser_text', { value: 1 });
  if (!(await confirmAppAlert({ message }))) return;
  const request = command(to, 'set', getLineLaserCalibration);
  if (!(await isAccepted(request))) return;
  const values = (await request).data?.lineLaserCalibrationValue;
  tell(
    't_device_check_item_line_laser',
    Object.entries(lasers).map(([place, index]) => {
      // The answer is a bare list, so the position alone tells which laser an entry belongs to. An
      // index beyond its end reads as no data.
      const found = Array.isArray(values) ? values[index] : undefined;
      return `${i18n.t(at(place as Place))}：${laserResult(found)}`;
    }),
  );
};

/**
 * Fixes the sensor and its question in advance and returns the action that later receives the
 * robot.
 */
export const calibrateWaterSensor =
  (sensorType: 0 | 1, message: TextKey) => async (to: Addressee) =>
    (await confirmAppAlert({ message })) &&
    tellOutcome(command(to, 'set', (order) => getCheckWaterBox({ sensorType }, order)));

export const setClock = async (to: Addressee) =>
  (await confirmAppAlert({
    title: 't_device_check_time_sync_title',
    message: 't_device_check_time_sync_confirm',
  })) && tellOutcome(command(to, 'set', getTimeAligned));
