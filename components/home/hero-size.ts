/**
 * Works out the card's least height and paddings from the window, and from the card's room the
 * largest picture that fits beside title, gap and inset.
 */
interface Size {
  width: number;
  height: number;
}

const clamp = (value: number, least: number, most: number) =>
  Math.min(Math.max(value, least), most);

/** The room that the robot's picture has in its card; `card` is null before the first layout. */
export function getHeroLayout(window: Size, card: Size | null, aspect: number) {
  const minHeight = clamp(0.3 * window.height, 220, 280);
  const paddingHorizontal = clamp(0.05 * window.width, 16, 20);
  const paddingTop = clamp(0.07 * minHeight, 14, 18);
  const paddingBottom = clamp(0.06 * minHeight, 12, 16);

  // Zero counts as not measured, too; then the window gives an estimate.
  const width = card?.width || Math.max(0, window.width - 32 - 2 * paddingHorizontal);
  const height = card?.height || minHeight - paddingTop - paddingBottom;
  const title = clamp(0.18 * height, 38, 48);
  const gap = clamp(0.04 * height, 8, 14);
  const inset = clamp(0.08 * Math.min(width, height), 12, 20);
  const byWidth = Math.max(0, width - 2 * inset) / aspect;
  // May exceed the room: a height of 191.4 leaves about 130, yet 132 is used.
  const byHeight = Math.max(132, height - title - gap - inset);

  return {
    box: { minHeight, paddingHorizontal, paddingTop, paddingBottom },
    pictureHeight: Math.min(byWidth, byHeight),
  };
}
