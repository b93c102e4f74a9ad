import { PointType } from '@/config/point-types';
import type { TextKey } from '@/locales';
import { hasPlace } from '@/src/skiav1/converters/points';
import type { BusinessPointDto } from '@/src/skiav1/converters/types';
import { isNewItem } from '@/src/skiav1/graphics/ids';
import type { PointViewModel } from '@/src/skiav1/graphics/types';
import type { PointState } from '@/src/skiav1/scene/stores';

interface PointRule {
  key: PointType;
  label: TextKey;
  /** A map has only one of them; this refuses a second one. */
  existsMessage?: TextKey;
  /** Nobody can remove one, not even before it is saved. */
  isLasting?: boolean;
  /** How many elevators the point names. */
  elevators?: 'one' | 'several';
}

/** What a user can place, in this order. */
const RULES = [
  {
    key: PointType.CHARGING,
    label: 't_charging_point',
    existsMessage: 't_point_edit_charge_point_exists_message',
    isLasting: true,
  },
  {
    key: PointType.START,
    label: 't_start_point',
    existsMessage: 't_point_edit_start_point_exists_message',
    isLasting: true,
  },
  { key: PointType.WAIT_ELEVATOR, label: 't_wait_elevator', elevators: 'several' },
  { key: PointType.RIDE_ELEVATOR, label: 't_point_edit_ride_elevator', elevators: 'one' },
  {
    key: PointType.WATER_SUPPLY,
    label: 't_water',
    existsMessage: 't_point_edit_water_point_exists_message',
  },
] as const satisfies readonly PointRule[];

export type PlacedType = (typeof RULES)[number]['key'];

export const NO_PILE: TextKey =
  't_no_charging_pile_is_detected_please_move_the_robot_to_the_charging_pile';

/** The pile that a robot has found: one that sees none may say so with an empty record. */
export const foundPile = <Pile extends Pick<BusinessPointDto, 'position' | 'orientation'>>(
  pile: Pile | null,
) => (pile && hasPlace(pile) && (pile.orientation?.z || pile.orientation?.w) ? pile : undefined);

const ruleOf = (type?: number): PointRule | undefined => RULES.find(({ key }) => key === type);

/** A map with triangle recognition has a charging point, any other a start point. */
export const pointTools = (hasTriangle: boolean) =>
  RULES.filter(({ key }) => key !== (hasTriangle ? PointType.START : PointType.CHARGING));

export const pointTypeTitle = (type?: number): TextKey =>
  ruleOf(type)?.label ?? 't_point_edit_current_point';

export const elevatorsOf = (type?: number) => ruleOf(type)?.elevators;

/** A map has only one of the type. */
export const standsAlone = (type: number) => ruleOf(type)?.existsMessage !== undefined;

/** Why no other point of the type can be placed. Unsaved ones count only where they last. */
export function whyNoOther(type: number, points: PointViewModel[]): TextKey | undefined {
  const { existsMessage, isLasting } = ruleOf(type) ?? {};
  const counts = (id: string) => isLasting || !isNewItem(id);
  const exists = points.some(({ pointType, pointId }) => pointType === type && counts(pointId));
  return exists ? existsMessage : undefined;
}

/** A point's elevators after a press on one: a single choice can't be taken back. */
export function toggleElevator(
  type: number | undefined,
  chosen: readonly string[],
  id: string,
): string[] {
  if (elevatorsOf(type) !== 'several') return [id];
  return chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id];
}

/** For the store of the map's points. */
export const findSelected = ({ points, selectedPointId }: PointState) =>
  points.find(({ pointId }) => pointId === selectedPointId);

/** A saved point of a robot lacks its elevators until they have been read. */
export const knowsElevators = ({ pointId, elevatorIds }: PointViewModel) =>
  elevatorIds !== undefined || isNewItem(pointId);
