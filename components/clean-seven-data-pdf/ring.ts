/** The white disc in the middle, as a part of the outer radius. */
const HOLE = 2 / 3;

/** Outlines of a ring's parts: clockwise from the top, each as large as its share of all values. */
export function layOutRing(values: readonly number[], size: number) {
  const radius = (size - 20) / 2;
  const centre = size / 2;
  const at = (share: number) => {
    const angle = share * 2 * Math.PI;
    return `${centre + radius * Math.sin(angle)} ${centre - radius * Math.cos(angle)}`;
  };
  const sum = values.reduce((total, value) => total + value, 0);
  let start = 0;
  const paths = values.map((value) => {
    const share = sum > 0 ? value / sum : 0;
    const [from, to] = [start, start + share];
    start = to;
    if (share === 0) return '';
    const arc = `A${radius} ${radius} 0 ${share > 0.5 ? 1 : 0} 1`;
    // An arc that ends where it begins would be none.
    if (share >= 1) return `M${at(0)}${arc} ${centre - 0.001} ${centre - radius}Z`;
    return `M${centre} ${centre}L${at(from)}${arc} ${at(to)}Z`;
  });
  return { centre, radius, hole: radius * HOLE, isEmpty: sum <= 0, paths };
}
