const DBM_STEPS = [-90, -75, -67, -55];
const PERCENT_STEPS = [0, 35, 55, 75];

type Strength = number | string | null | undefined;

const finite = (value: unknown) => (Number.isFinite(value) ? (value as number) : undefined);

/**
 * How many bars a signal has. The robot tells them itself, or only the strength: in dBm up to 0,
 * above that in percent.
 */
export function getSignalLevel(level: unknown, strength: Strength, barsCount = 4): number {
  const bars = Math.max(1, Math.trunc(barsCount));
  const told = finite(level);
  if (told !== undefined) return Math.min(Math.max(Math.floor(told), 0), bars);
  const value = finite(typeof strength === 'string' ? Number(strength) : strength);
  if (value === undefined) return 0;
  const steps = value > 0 ? PERCENT_STEPS : DBM_STEPS;
  return Math.min(steps.filter((step) => value >= step).length, bars);
}

const channelsOf = (color: string) =>
  /^\s*#([\da-f]{2})([\da-f]{2})([\da-f]{2})\s*$/i
    .exec(color)
    ?.slice(1)
    .map((part) => Number.parseInt(part, 16));

/** A bit more than half the way from one "#RRGGBB" to the other; other colours can't be mixed. */
export function mixSignalColors(inactive: string, active: string): string {
  const [from, to] = [channelsOf(inactive), channelsOf(active)];
  if (!from || !to) return inactive;
  const mixed = from.map((part, i) => Math.round(part + (to[i]! - part) * 0.55));
  return `#${mixed.map((part) => part.toString(16).padStart(2, '0')).join('')}`.toUpperCase();
}
