/**
 * Sorts a battery level into one of four states, from which the colour and the icon are looked up.
 */
export type BatteryVisualState = 'charging' | 'high' | 'medium' | 'low';

const LOOKS = {
  charging: { color: '#16A34A', icon: 'battery-charging-outline' },
  high: { color: '#1D4ED8', icon: 'battery-full-outline' },
  medium: { color: '#F59E0B', icon: 'battery-half-outline' },
  low: { color: '#DC2626', icon: 'battery-dead-outline' },
} as const;

export function getBatteryVisualState(battery: number, charging: boolean): BatteryVisualState {
  if (charging) return 'charging';
  if (battery >= 65) return 'high';
  // The limits belong to the upper state: 65 is high, 25 is medium. NaN fails both comparisons and
  // ends as low.
  return battery >= 25 ? 'medium' : 'low';
}

export const getBatteryColor = (state: BatteryVisualState) => LOOKS[state].color;

export const getBatteryIconName = (state: BatteryVisualState) => LOOKS[state].icon;
