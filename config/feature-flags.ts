/** The bits of the word in which a robot tells what its software offers. */
const BITS = {
  DAY_SPAN_ENABLED: 0,
  SSH_ENABLED: 1,
  COVERAGE_PATH_WIDTH_ENABLED: 2,
  AUDIO_UPDATE_ENABLED: 3,
  TEL_SYSTEM_ENABLED: 4,
  HIGH_EFFICIENCY_MODE_DISABLED: 5,
  FALL_AREA: 6,
  CONTROLLING_EMERGENCY_STOP_ENABLED: 7,
  TIMED_TASKS_SUPPORT_CROSS_MONTH_SUPPORT: 8,
  HARDWARE_CONFIG_AVAILABLE: 9,
  ATTACH_SIDE_WAY_CONFIG_DISABLED: 10,
  OUT_OF_VIRTUAL_WALLS_SUPPORT: 11,
  CHARGE_PILE_DETECT_SUPPORT: 12,
  TASK_CAN_SET_CARPET_SUPPORT: 13,
  ADD_WATER_POINT_SUPPORT: 15,
  GUIDANCE_PROMPT_VOICE_SUPPORT: 16,
  LINE_LASER_SWITCH_SUPPORT: 17,
  TOF_SWITCH_SUPPORT: 18,
  ELEVATOR_VENDOR_SWITCH_SUPPORT: 19,
  HARDWARE_CONFIG_QUERY_SUPPORT: 20,
  SELF_CLEANING_PRE_REVERSE_SUCK_DISTANCE_SUPPORT: 21,
  RETURN_FAN_KEEP_SUPPORT: 22,
  LINE_LASER_SWITCH_V1_SUPPORT: 23,
  OBSTACLE_AVOIDANCE_HINT_SUPPORT: 24,
  WORK_HINT_SUPPORT: 25,
  DUST_RAISING_SIDE_BRUSH_SUPPORT: 26,
  WATERING_SETTINGS_SUPPORT: 27,
  TURN_ON_OFF_BS_SELF_CLEAN_SUPPORT: 28,
  DUST_MOP_VACUUM_PARAMS_SUPPORT: 29,
  BASE_STATION_UPDATE_SUPPORT: 31,
  CLEANING_MECHANISM_CLEAN_SETTINGS_SUPPORT: 32,
  SELF_CLEAN_SUPPORT: 33,
  DUST_PUSH_TIMING_RETURN_SUPPORT: 34,
  AI_MODULE_ENABLED: 35,
  W3_UPDATE_SUPPORT: 36,
} as const;

/**
 * Derived from the table, so a new entry there is a valid name everywhere at once.
 */
export type FeatureFlagName = keyof typeof BITS;

/** Each feature's bit value; those of bit 32 and above are too large for bitwise operators. */
export const FEATURE_FLAGS = Object.fromEntries(
  Object.entries(BITS).map(([name, bit]) => [name, 2 ** bit]),
) as Readonly<Record<FeatureFlagName, number>>;

/**
 * Text must be a whole number that `BigInt` can parse.
 */
type FeatureWord = number | string | bigint | null | undefined;

/** Whether the robot's word has the bit. */
export function hasFeature(word: FeatureWord, name: FeatureFlagName): boolean {
  // `BigInt` throws on null and undefined; a missing word simply has no bits and needs no warning.
  if (word === null || word === undefined || word === '') return false;
  const value = FEATURE_FLAGS[name];
  // The type rules this out, but a name that was cast could still get here.
  if (value === undefined) {
    console.warn(`[bitFlags] unknown feature: ${name}`);
    return false;
  }
  try {
    // Word 6 has bits 1 and 2: 6 & 2 is 2, so SSH_ENABLED is there; 6 & 8 is 0, so
    // AUDIO_UPDATE_ENABLED isn't.
    return (BigInt(word) & BigInt(value)) > 0;
  } catch {
    console.warn(`[bitFlags] unreadable flags: ${word}`);
    return false;
  }
}

/** A set bit of these means that the feature is off. */
const isNegative = (name: string) => name.startsWith('NOT_') || name.endsWith('_DISABLED');

/**
 * Turns the answer round for negative names: word 32 sets HIGH_EFFICIENCY_MODE_DISABLED, so that
 * gives false. A missing or unreadable word therefore gives true for these names and false for the
 * others.
 */
export const isFeatureEnabled = (word: FeatureWord, name: FeatureFlagName) =>
  hasFeature(word, name) !== isNegative(name);

/**
 * Gives the raw bits, without turning negative names round as `isFeatureEnabled` does.
 */
export const checkFeatures = <Name extends FeatureFlagName>(
  word: FeatureWord,
  names: readonly Name[],
) =>
  Object.fromEntries(names.map((name) => [name, hasFeature(word, name)])) as Record<Name, boolean>;
