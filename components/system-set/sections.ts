/*
 * Builds the list of settings that one robot offers, grouped into titled sections of typed rows.
 * The caller passes in the option lists that depend on the model, the language or the robot's
 * answers, while the edge distances, routes and water supplies are fixed here. Feature flags and
 * fitted hardware decide which optional rows join the fixed ones, and a section left without rows
 * is dropped at the end. Rows carry keys and titles but no values, so the current state has to be
 * looked up by key.
 */
import { EDGE_DISTANCES, WATER_SUPPLIES } from '@/components/robot-settings/options';
import { metresToCentimetres } from '@/components/robot-settings/values';
import { type FeatureFlagName, isFeatureEnabled } from '@/config/feature-flags';
import type { TextKey } from '@/locales';
import type { SettingKey, SettingOption } from './settings';

/**
 * The `type` tells which control a row needs, and only a choice carries its options. The path
 * width has a type of its own because `planWidth` is no `SettingKey`: it has no entry in the state
 * or in the submit rules.
 */
export type SettingItem =
  | { type: 'toggle'; key: SettingKey; title: TextKey }
  | { type: 'choice'; key: SettingKey; title: TextKey; options: readonly SettingOption[] }
  | { type: 'time'; key: SettingKey; title: TextKey }
  | { type: 'planWidth'; key: 'planWidth'; title: TextKey };

export interface SettingSection {
  title: TextKey;
  items: SettingItem[];
}

interface SectionInputs {
  movementSpeedOptions: readonly SettingOption[];
  returnTimeOptions: readonly SettingOption[];
  dustPushTimingReturnOptions: readonly SettingOption[];
  timeZoneOptions: readonly SettingOption[];
  elevatorManufacturerOptions: readonly SettingOption[];
  /**
   * The current state of the switch, not a capability: the row for the restart time is listed only
   * while this is true, so the sections must be built anew when it changes.
   */
  scheduledRebootEnabled: boolean;
  shouldShowCapability: (name: string) => boolean;
  featureFlag: Parameters<typeof isFeatureEnabled>[0];
}

const toggle = (key: SettingKey, title: TextKey): SettingItem => ({ type: 'toggle', key, title });
const choice = (
  key: SettingKey,
  title: TextKey,
  options: readonly SettingOption[],
): SettingItem => ({ type: 'choice', key, title, options });

/**
 * Values are in centimetres to match `edgeDistanceCm`, so a distance of 0.04 m gives value 4 and
 * the label "4 cm". `paramsFor` turns the chosen value back into metres.
 */
const EDGE_OPTIONS = EDGE_DISTANCES.map(metresToCentimetres).map((value) => ({
  value,
  label: `${value} cm`,
}));
/**
 * These numbers go to the robot unchanged as `coveragePathPlanning`. `readSettings` falls back to
 * 0, so a robot that sends no route shows the first one.
 */
const ROUTES = [
  { label: 't_square_spiral_path', value: 0 },
  { label: 't_zig_zag_path', value: 1 },
];

/** What each robot offers to be set, by its features and hardware. */
export function buildSettingSections({
  shouldShowCapability,
  featureFlag,
  ...inputs
}: SectionInputs): SettingSection[] {
  // Returns a list of one or none, so that a row can be spread into its place without leaving a
  // gap. The test for the flag may run against the sound of its name: for
  // `HIGH_EFFICIENCY_MODE_DISABLED` the tests expect the row with flags 0 and no row with 2 ** 5.
  const ifHas = (name: FeatureFlagName, item: SettingItem) =>
    isFeatureEnabled(featureFlag, name) ? [item] : [];
  // Works like `ifHas`, but asks for fitted hardware by its capability name, as for the cameras
  // and line lasers.
  const ifFitted = (name: string, item: SettingItem) => (shouldShowCapability(name) ? [item] : []);

  const sections: SettingSection[] = [
    {
      title: 't_system_set_section_basic',
      items: [
        ...ifHas(
          'HIGH_EFFICIENCY_MODE_DISABLED',
          toggle('highEfficiencyMode', 't_high_efficiency_mode'),
        ),
        toggle('toResumeTask', 't_breakpoint_sweep'),
        toggle('toExecAdditionalTasks', 't_re_clean'),
        toggle('needAttachSide', 't_edge_cleaning'),
        toggle('remoteObstacleAvoidance', 't_ball_tip'),
      ],
    },
    {
      title: 't_system_set_section_route',
      items: [
        choice('edgeDistanceCm', 't_minimum_edge_distance', EDGE_OPTIONS),
        choice('coveragePathPlanning', 't_plan_route', ROUTES),
        { type: 'planWidth', key: 'planWidth', title: 't_path_width' },
        choice('movementSpeed', 't_move_speed', inputs.movementSpeedOptions),
        choice('returnTimeMinutes', 't_water_volume_alarm_return_time', inputs.returnTimeOptions),
        ...ifHas(
          'DUST_PUSH_TIMING_RETURN_SUPPORT',
          choice(
            'dustPushTimingReturnSeconds',
            't_dust_push_timing_return',
            inputs.dustPushTimingReturnOptions,
          ),
        ),
        ...ifHas(
          'ELEVATOR_VENDOR_SWITCH_SUPPORT',
          choice(
            'elevatorManufacturerId',
            't_elevator_control',
            inputs.elevatorManufacturerOptions,
          ),
        ),
      ],
    },
    {
      title: 't_system_set_section_security',
      items: [
        toggle('hybridPlannerUseAntiFall', 't_anti_drop_function'),
        toggle('hybridPlannerUseAntiFallOnlyInZone', 't_dropping_zone'),
        ...ifHas(
          'OUT_OF_VIRTUAL_WALLS_SUPPORT',
          toggle('outOfVirtualWalls', 't_escape_from_forbidden_area'),
        ),
        ...ifFitted('hasFrontStructuredLightCamera', toggle('tofUp', 't_tof_sensor_upper')),
        ...ifFitted('hasStructuredLightCamera', toggle('tofDown', 't_tof_sensor_lower')),
        ...ifFitted(
          'hasLineLaserLeftFront',
          toggle('lineLaserLeft', 't_linear_laser_radar_top_left'),
        ),
        ...ifFitted(
          'hasLineLaserRightFront',
          toggle('lineLaserRight', 't_linear_laser_radar_top_right'),
        ),
        ...ifFitted(
          'hasLineLaserLeft',
          toggle('lineLaserLeftDown', 't_linear_laser_radar_bottom_left'),
        ),
        ...ifFitted(
          'hasLineLaserRight',
          toggle('lineLaserRightDown', 't_linear_laser_radar_bottom_right'),
        ),
      ],
    },
    {
      title: 't_system_set_section_water',
      items: [
        ...ifHas(
          'TURN_ON_OFF_BS_SELF_CLEAN_SUPPORT',
          toggle('turnOnOffBSSelfclean', 't_auto_add_water'),
        ),
        ...ifHas(
          'WATERING_SETTINGS_SUPPORT',
          choice('waterSupplyType', 't_water_supply_setting', WATER_SUPPLIES),
        ),
      ],
    },
    {
      title: 't_system_restart',
      items: [
        toggle('scheduledRebootEnabled', 't_scheduled_system_restart'),
        ...(inputs.scheduledRebootEnabled
          ? [
              {
                type: 'time',
                key: 'restartTime',
                title: 't_scheduled_system_restart_time',
              } satisfies SettingItem,
            ]
          : []),
        choice('timeZone', 't_time_zone', inputs.timeZoneOptions),
      ],
    },
  ];
  // The water section consists of optional rows alone, so it is the one that can end up empty. A
  // robot with flags 0 and no extra sensors gets four sections, with 5, 5, 2 and 2 rows.
  return sections.filter(({ items }) => items.length > 0);
}
