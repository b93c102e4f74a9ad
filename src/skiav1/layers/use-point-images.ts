import { PointType } from '@/config/point-types';
import { createIconHook } from '../drawing/bundled-files';

/** The icons of the business points by type; the same record until one of them changes. */
export const usePointImages = createIconHook<number>({
  [PointType.START]: require('../images/start_point.png'),
  [PointType.CHARGING]: require('../images/charge_point.png'),
  [PointType.WAIT_ELEVATOR]: require('../images/wait_elevator_point.png'),
  [PointType.RIDE_ELEVATOR]: require('../images/ride_elevator_point.png'),
  [PointType.WATER_SUPPLY]: require('../images/water_supply_point.png'),
});
