import { toSafeNumber } from '@/lib/values';

/** A robot's own report of what it is built of ("/robot/hwConf"). Any of it may be missing. */
export interface RobotHardwareConfig {
  productName?: string;
  /** Two characters, see `ROBOT_PRODUCT_CODE_MAP`. */
  productCode?: string;
  /** The robot's on-board computer. */
  ipcInfo?: { manufacturerName?: string; os?: string };
  cleaningComponents?: ReportedPart[];
  controlComponents?: ReportedPart[];
  networkComponents?: ReportedPart[];
  sensors?: ReportedPart[];
  fluidSensors?: ReportedPart[];
  hardwarePresenceDetections?: ReportedPart[];
}

type ReportedPart = Record<string, unknown>;

/** One built-in part; which fields it has depends on the list that reported it. */
interface HardwarePart {
  count: number;
  enabled?: boolean;
  /** A number code; 0 when unknown. */
  manufacturer?: number;
  positionName?: string[];
  /** Position name to bit number. */
  positionMapping?: Record<string, number>;
  productName?: string[];
  bitShift?: Record<string, number>;
  bitSize?: Record<string, number>;
}

type HardwareParts = ReadonlyMap<string, HardwarePart>;

/** The report with its parts by type name. */
export interface NormalizedRobotConfig extends Omit<RobotHardwareConfig, 'sensors'> {
  productName: string;
  productCode: string;
  ipcInfo: { manufacturerName: string; os: string };
  components: HardwareParts;
  sensors: HardwareParts;
  hardwares: HardwareParts;
}

export function normalizeRobotConfig(report: RobotHardwareConfig): NormalizedRobotConfig {
  return {
    ...report,
    productName: text(report.productName),
    productCode: text(report.productCode),
    ipcInfo: {
      manufacturerName: text(report.ipcInfo?.manufacturerName),
      os: text(report.ipcInfo?.os),
    },
    components: partsByType('componentType', [
      [report.cleaningComponents, cleaningPart],
      [report.controlComponents, switchedPart],
      [report.networkComponents, singlePart],
    ]),
    sensors: partsByType('sensorType', [
      [report.sensors, placedSensor],
      [report.fluidSensors, singlePart],
    ]),
    hardwares: partsByType('detectionType', [[report.hardwarePresenceDetections, switchedPart]]),
  };
}

type PartReader = (part: ReportedPart) => HardwarePart;

/** A type reported again replaces the earlier part whole. */
function partsByType(typeField: string, lists: [unknown, PartReader][]): HardwareParts {
  const parts = new Map<string, HardwarePart>();
  for (const [list, read] of lists) {
    for (const part of Array.isArray(list) ? list : []) {
      const type = part?.[typeField];
      if (typeof type === 'string' && type) parts.set(type, read(part));
    }
  }
  return parts;
}

const cleaningPart: PartReader = (part) => ({
  count: toSafeNumber(part.count),
  positionName: texts(part.positionName),
  bitShift: numbers(part.bitShift),
  bitSize: numbers(part.bitSize),
});

const placedSensor: PartReader = (part) => ({
  count: toSafeNumber(part.count),
  positionName: texts(part.positionName),
  positionMapping: numbers(part.positionMapping),
  productName: texts(part.productName),
});

const switchedPart: PartReader = (part) => ({
  count: toSafeNumber(part.count),
  enabled: part.enabled === true,
});

/** Reported without a count. */
const singlePart: PartReader = (part) => ({
  count: 1,
  manufacturer: toSafeNumber(part.manufacturer),
  enabled: part.enabled === true,
});

const text = (value: unknown) => String(value || '');
const texts = (value: unknown): string[] => (Array.isArray(value) ? value : []);
const numbers = (value: unknown) => (value || undefined) as Record<string, number> | undefined;
