const withUnit = (value: number, unit: string) => value.toFixed(value >= 100 ? 0 : 1) + unit;

/** Square metres with their unit; nothing cleaned yet is "0m²". */
export function formatAreaText(area: number): string {
  if (!Number.isFinite(area) || area <= 0) return '0m²';
  return area >= 1e6 ? withUnit(area / 1e6, 'km²') : withUnit(area, 'm²');
}
