/*
 * Builds the description of a robot's hardware from its model and its `isPlain` flag. The model
 * picks the product names and the row of sensor positions; the rest is the same for all robots,
 * apart from what the flag takes away. The result is made anew at each call and keeps no state.
 */
import { MODELS, type Robot } from './robots';

/** Where each model carries its sensors, in the robot's own words. */
const SENSORS = {
  Q7: {
    line_laser: ['front_left_down', 'front_right_down'],
    ultrasonic: ['front-up'],
    tof: ['front_up', 'front_down'],
  },
  Q7_PRO: {
    line_laser: ['front_left_down', 'front_right_down'],
    ultrasonic: ['front-middle', 'front-left', 'front-right', 'front-up', 'left', 'right'],
    tof: ['front_up', 'front_down'],
  },
  Q9_MINI: {
    line_laser: ['front_left_down', 'front_right_down', 'front_left_up', 'front_right_up'],
    ultrasonic: ['front', 'front_up_up', 'front_up_left', 'front_up_right', 'back'],
    tof: ['front_up', 'front_down'],
  },
};

/**
 * A plain robot has its router disabled, with manufacturer 0, and lists no line lasers. Each
 * sensor's position is mapped to its index in SENSORS: the Q7's line lasers give front_left_down 0
 * and front_right_down 1. Reordering a list there therefore changes the numbers reported.
 */
export const hardware = ({ model, isPlain }: Robot) => ({
  productName: MODELS[model].typeName,
  productCode: MODELS[model].productCode,
  ipcInfo: { manufacturerName: 'Demo', os: 'Linux' },
  cleaningComponents: [{ componentType: 'brush', count: 2, positionName: ['main', 'side'] }],
  controlComponents: [{ componentType: 'emergency_stop_button', count: 1, enabled: true }],
  networkComponents: [
    { componentType: 'router', manufacturer: isPlain ? 0 : 3, enabled: !isPlain },
    { componentType: 'cellular_module', manufacturer: 1, enabled: true },
  ],
  sensors: Object.entries(SENSORS[model])
    .filter(([sensorType]) => !isPlain || sensorType !== 'line_laser')
    .map(([sensorType, positionName]) => ({
      sensorType,
      count: positionName.length,
      positionName,
      positionMapping: Object.fromEntries(positionName.map((name, bit) => [name, bit])),
      productName: [],
    })),
  fluidSensors: [{ sensorType: 'water_quantity_sensor', manufacturer: 2, enabled: true }],
  hardwarePresenceDetections: [
    'is_roller_vac_reign',
    'is_roller_floor_regin',
    'is_gasket_floor_regin',
    'is_filter_sewage_regin',
  ].map((detectionType) => ({ detectionType, count: 1, enabled: true })),
});
