const PATTERN =
  /^(\d{4})[-/](\d\d?)[-/](\d\d?)(?:[ T](\d\d?):(\d\d)(?::(\d\d)(?:\.(\d+))?)?(Z|[+-]\d\d:\d\d)?)?$/;

/**
 * Reads "2026-04-28 18:50:18" as local time, and ISO 8601 texts; null for any other text. The
 * engines' own parsers disagree about the form with a space.
 */
export function parseDateText(text: string): Date | null {
  const parts = PATTERN.exec(text.trim());
  if (!parts) return null;
  const [year, month, day, hour, minute, second] = parts
    .slice(1, 7)
    .map((part) => Number(part ?? 0));
  const ms = Number((parts[7] ?? '').padEnd(3, '0').slice(0, 3));
  const zone = parts[8];

  const utc = new Date(Date.UTC(year!, month! - 1, day, hour, minute, second, ms));
  // Parts out of range, as in "0000-00-00 00:00:00", would roll over into some other day.
  const read = [utc.getUTCFullYear(), utc.getUTCMonth() + 1, utc.getUTCDate()];
  if (read.join() !== [year, month, day].join()) return null;
  if (!zone) return new Date(year!, month! - 1, day, hour, minute, second, ms);
  if (zone === 'Z') return utc;
  const [hours, minutes] = zone.slice(1).split(':').map(Number);
  const offset = (hours! * 60 + minutes!) * 60_000;
  return new Date(utc.getTime() - (zone.startsWith('-') ? -offset : offset));
}
