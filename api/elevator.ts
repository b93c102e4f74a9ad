/*
 * Lists the elevator vendors, and reads or sets the vendor of one robot. Reading and setting go
 * through one key per robot, so a read that is asked for during a change waits until that change
 * has ended.
 */
import type { Order } from '@/lib/order';
import { afterWrites, writing } from '@/lib/writes';
import { getQuery, postForm } from './verbs';

/** A vendor of elevators that robots can call. */
export interface ElevatorManufacturer {
  manufacturerId: string | number;
  manufacturerName: string;
}

export const getManufacturerListApi = (signal?: AbortSignal) =>
  getQuery<ElevatorManufacturer[]>('/elevator/manufacturer/list', {}, { signal });

/**
 * The write and the read must build the same text, or the read would not wait.
 */
const vendorOf = (robotId: string) => `elevator vendor of ${robotId}`;

export const setRobotManufacturerApi = (
  data: { robotId: string } & Pick<ElevatorManufacturer, 'manufacturerId'>,
  order: Order,
) => writing(vendorOf(data.robotId), postForm('/elevator/robotManufacturer', data, order));

/**
 * The request is handed over as a function, so that it is not sent before the wait is over.
 */
export const getRobotManufacturerApi = (params: { robotId: string }, signal?: AbortSignal) =>
  afterWrites(vendorOf(params.robotId), () =>
    getQuery<ElevatorManufacturer | null>('/elevator/robotManufacturer', params, { signal }),
  );
