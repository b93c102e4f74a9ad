import { getQuery, postForm } from './verbs';

/** A vendor of elevators that robots can call. */
export interface ElevatorManufacturer {
  manufacturerId: string | number;
  manufacturerName: string;
}

export const getManufacturerListApi = (signal?: AbortSignal) =>
  getQuery<ElevatorManufacturer[]>('/elevator/manufacturer/list', {}, { signal });

export const setRobotManufacturerApi = (
  data: { robotId: string } & Pick<ElevatorManufacturer, 'manufacturerId'>,
) => postForm('/elevator/robotManufacturer', data);

export const getRobotManufacturerApi = (params: { robotId: string }, signal?: AbortSignal) =>
  getQuery<ElevatorManufacturer | null>('/elevator/robotManufacturer', params, { signal });
