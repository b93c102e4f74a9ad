import { getRobotConfigManageByRobotType, type RobotModel } from '@/config/robots/models';
import type { TextKey } from '@/locales';

/** A row of the self-check: one part of the robot. */
export interface CheckItem {
  name: TextKey;
  /** Tells it from others of the name. */
  position?: TextKey;
  /** The capability without which a robot lacks it. */
  needs?: string;
}

/** Without the rows of parts that the robot lacks. */
export function rowsOf<Item extends CheckItem>(cards: Item[][], model: RobotModel): Item[][] {
  const manager = getRobotConfigManageByRobotType(model);
  return cards.map((items) => items.filter(({ needs }) => !needs || manager?.shouldShow(needs)));
}

type PlaceIn<Key> = Key extends `t_device_check_position_${infer Place}` ? Place : never;

/** Where on the robot something is: "front", "bottom_left". */
export type Place = PlaceIn<TextKey>;

export const at = (place: Place) => `t_device_check_position_${place}` as const;
