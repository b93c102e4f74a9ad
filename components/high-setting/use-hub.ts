/*
 * Gathers what the settings show of one robot: its parameter modules, the sensor positions, and
 * the elevator manufacturers with the robot's own. An effect asks for hardware and manufacturers
 * at once and for the modules a little later; another robot or a change of its flags aborts these
 * requests, clears the timer and starts over. Failures are logged and reported, and a request that
 * fails does not hold up the others.
 */
import { useEffect, useMemo, useState } from 'react';
import { getDeviceHardwareConfigApi } from '@/api/device';
import {
  type ElevatorManufacturer,
  getManufacturerListApi,
  getRobotManufacturerApi,
} from '@/api/elevator';
import { cloudPort } from '@/api/params';
import { dataOf } from '@/components/page/answers';
import { cloudEndings } from '@/components/robot-settings/use-changes';
import { useModules } from '@/components/robot-settings/use-modules';
import { ROBOT_MODULES_CONFIG as MODULE } from '@/config/robot-states';
import type { ApiResponse } from '@/lib/client';
import { logFailure } from '@/lib/log';
import { recordsOf } from '@/lib/values';
import { positionsOf } from './hub-rows';
import type { ShownRobot } from './use-shown-robot';

/** What decides on rows is asked for first. */
const MODULES_DELAY_MS = 100;
/**
 * The sensor module is not among these: it is read after the answer about the hardware, and only
 * for robots that tell it.
 */
const MODULES = [
  MODULE.ROBOT_CONFIG,
  MODULE.COVERAGE_PLANNER,
  MODULE.LOCAL_PLANNER,
  MODULE.APPLICATION_HANDLE,
];

/** All that the settings show of a robot, read once. */
export function useHub({ id, flags }: ShownRobot) {
  // Kept for as long as the id stays the same. The modules are read through this port, and their
  // `read` is a dependency of the effect below, so it should not change without need.
  const port = useMemo(() => cloudPort(id), [id]);
  const modules = useModules(port, cloudEndings);
  const { read } = modules;
  const [positions, setPositions] = useState<readonly string[]>([]);
  const [vendors, setVendors] = useState<readonly ElevatorManufacturer[]>([]);
  /** Undefined: after a change without an answer nobody knows it. */
  const [vendor, setVendor] = useState<ElevatorManufacturer | null | undefined>(null);
  // The flags may be missing from a record; a missing one counts as no.
  const tellsHardware = flags.hardwareConfigQuerySupport === true;
  const hasVendor = flags.elevatorVendorSwitchSupport === true;

  useEffect(() => {
    if (!id) return;
    const controller = new AbortController();
    const { signal } = controller;

    /** Hands over any answer, whatever its code; the user hears of a refusal. */
    const ask = async <T>(request: Promise<ApiResponse<T>>, use: (data: T | undefined) => void) => {
      try {
        await dataOf(request);
      } catch (error) {
        // An aborted request belongs to a robot or screen that is gone, so its failure is neither
        // logged nor shown.
        if (signal.aborted) return;
        logFailure('[settings]', error);
        cloudEndings(error, 'read');
      }
      // Awaits the same promise again, which sends nothing anew. A refusal that came as an answer
      // still hands over its data, while a request that failed outright gives undefined and `use`
      // is not called.
      const answer = await request.catch(() => undefined);
      if (answer && !signal.aborted) use(answer.data);
    };

    if (tellsHardware) {
      ask(getDeviceHardwareConfigApi({ robotId: id }, signal), (hardware) => {
        if (hardware) setPositions(positionsOf(hardware.sensors));
        read(MODULE.SENSOR_CONFIG);
      });
    }
    ask(getManufacturerListApi(signal), (list) => setVendors(recordsOf(list)));
    if (hasVendor) {
      // Null says that the robot has no manufacturer; undefined is kept for "unknown", so a
      // missing value is turned into null.
      ask(getRobotManufacturerApi({ robotId: id }, signal), (own) => setVendor(own ?? null));
    }
    const timer = setTimeout(() => MODULES.forEach(read), MODULES_DELAY_MS);
    return () => {
      controller.abort();
      clearTimeout(timer);
    };
  }, [id, tellsHardware, hasVendor, read]);

  /** What failed one by one mostly failed for one reason. */
  const readFailed = () =>
    [...MODULES, MODULE.SENSOR_CONFIG]
      .filter((type) => modules.state(type) === 'failed')
      .forEach(read);

  // Set to unknown first: if the reading fails, the value from before the change does not come
  // back.
  const readVendor = async () => {
    setVendor(undefined);
    try {
      setVendor(await dataOf(getRobotManufacturerApi({ robotId: id })));
    } catch (error) {
      logFailure('[settings] vendor', error);
    }
  };

  return { port, modules, readFailed, positions, vendors, vendor, setVendor, readVendor };
}
