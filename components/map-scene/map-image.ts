import { textOf, toSafeNumber } from '@/lib/values';

export interface MapImage {
  /** A whole address, or a path below that of the backend. */
  address?: string | null;
  /** The x and y of its lower left corner in metres; a missing one is 0. */
  origin?: readonly unknown[] | null;
  /**
   * With it the image is loaded once a version, without it each time. Null leaves the address as it
   * is: a signed one would break.
   */
  version?: string | number | null;
}

/** "" when there is no image; `base` stands in front of a path. */
export function mapImageUri({ address, version }: MapImage, base: string): string {
  const path = textOf(address).trim();
  const isWhole = /^https?:\/\//i.test(path);
  if (!path || !(isWhole || base)) return '';
  const uri = isWhole ? path : base + path;
  const named = String(version ?? '').trim();
  const parameter =
    version === undefined ? `t=${Date.now()}` : named && `v=${encodeURIComponent(named)}`;
  return parameter ? `${uri}${uri.includes('?') ? '&' : '?'}${parameter}` : uri;
}

export const mapImageOrigin = ({ origin }: MapImage) => ({
  x: toSafeNumber(origin?.[0]),
  y: toSafeNumber(origin?.[1]),
});
