import type { LocalRobotInfo } from '@/api-locale/robot';
import type { VersionDetail } from '@/api-locale/version';
import type { InfoRow } from './InfoRows';
import { hasOnboardVersion } from './onboard-version';

const isText = (value: unknown): value is string =>
  typeof value === 'string' && value.trim() !== '';

/** The first text that shows something. */
export const pickDisplayText = (...values: unknown[]): string => values.find(isText) ?? '';

/** The system's version, however the robot wraps it. */
export function systemVersionOf(answer: unknown): string {
  if (typeof answer !== 'object' || answer === null) return String(answer || '');
  const { unifyNumber, versionNumber, systemVersion, value } = answer as Record<string, unknown>;
  return pickDisplayText(unifyNumber, versionNumber, systemVersion, value);
}

/** Nothing when none of the versions is known. */
export function softwareRows(
  detail: VersionDetail | null,
  systemVersion: string,
  serial: string,
): InfoRow[] {
  const rows: InfoRow[] = [
    ['t_system_version', systemVersion],
    ['t_airborne_web', detail?.FrontEnd?.[0]?.versionNumber],
    ['t_back_end_system', detail?.BackEnd?.[0]?.versionNumber],
    ['t_navigation_system', detail?.AutoRS?.[0]?.versionNumber],
    ['t_lower_position_machine', detail?.PcPlc?.[0]?.versionNumber],
  ];
  const shown = rows.filter(([label]) => label !== 't_airborne_web' || hasOnboardVersion(serial));
  return shown.some(([, value]) => value) ? shown : [];
}

/** How the robot calls itself, before what the app has kept of it. */
export const namesOf = (
  info: LocalRobotInfo | null,
  kept: { robotName: string; robotBatch: string },
) => ({
  name: pickDisplayText(info?.robotName, info?.robotAlias, kept.robotName),
  serial: pickDisplayText(info?.robotBatch, kept.robotBatch),
});
