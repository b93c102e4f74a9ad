/*
 * Keeps the last report for one model as it came, in normalized form and as the judged result of
 * every rule. `setRobotConfig` replaces all three, so the rules run once per report and the
 * getters only read. Before the first report the lookups give empty, zero or false answers.
 */
import type { CapabilityRules } from './capability-rules';
import {
  type NormalizedRobotConfig,
  normalizeRobotConfig,
  type RobotHardwareConfig,
} from './hardware';

export type RobotCapabilities = Readonly<Record<string, boolean>>;

/** What one robot model's hardware can do, by the report last given to it. */
export class BaseRobotConfigManage {
  private rawConfig: RobotHardwareConfig | null = null;
  private config: NormalizedRobotConfig | null = null;
  private capabilities: RobotCapabilities;

  constructor(private readonly capabilityRules: CapabilityRules) {
    // Takes only the names from the rules and runs none of them, as there is no report to judge
    // yet.
    this.capabilities = this.judge(() => false);
  }

  setRobotConfig(report: RobotHardwareConfig | null) {
    // A null report is judged as an empty one, which is not the same as no report:
    // `hasNetworkSetting` becomes true, for want of a router.
    const config = normalizeRobotConfig(report ?? {});
    this.rawConfig = report;
    this.config = config;
    this.capabilities = this.judge((rule) => rule(config));
  }

  getRobotConfig() {
    return this.config;
  }

  getCapabilities() {
    return this.capabilities;
  }

  /** Whether the report itself had this field. */
  hasConfigField(name: string) {
    // Asks the raw report because the normalized one fills in missing fields. Null counts as
    // missing, "" does not.
    return (this.rawConfig?.[name as keyof RobotHardwareConfig] ?? null) !== null;
  }

  hasComponent(type: string) {
    return !!this.config?.components.has(type);
  }

  hasSensor(type: string) {
    return (this.config?.sensors.get(type)?.count ?? 0) > 0;
  }

  sensorPositions(type: string) {
    return this.config?.sensors.get(type)?.positionName ?? [];
  }

  getBrushBitMask(key: string) {
    const brush = this.config?.components.get('brush');
    const width = brush?.bitSize?.[key] ?? 0;
    const offset = brush?.bitShift?.[key] ?? 0;
    // Size 3 and shift 4 give (8 - 1) << 4 = 112. An unknown key gives (1 - 1) << 0 = 0, an empty
    // mask.
    return (2 ** width - 1) << offset;
  }

  getSensorBit(type: string, position: string) {
    return this.config?.sensors.get(type)?.positionMapping?.[position] ?? 0;
  }

  /** False for what the model does not know of. */
  shouldShow(name: string) {
    return this.capabilities[name] === true;
  }

  private judge(by: (rule: CapabilityRules[string]) => boolean): RobotCapabilities {
    const rules = Object.entries(this.capabilityRules);
    return Object.fromEntries(rules.map(([name, rule]) => [name, by(rule)]));
  }
}
