/** How far a row with this travel must be pulled before it stays open. */
function openThreshold(travel: number) {
  'worklet';
  return Math.min(56, travel / 2);
}

/** Points, and points a second; left is negative. */
export interface Release {
  x: number;
  velocity: number;
  wasOpen: boolean;
  travel: number;
}

/** Whether a row that is let go springs open. An open one stays so more readily. */
export function opensOnRelease({ x, velocity, wasOpen, travel }: Release) {
  'worklet';
  const threshold = openThreshold(travel);
  return wasOpen ? x < -threshold / 2 || velocity < -240 : x < -threshold || velocity < -320;
}
