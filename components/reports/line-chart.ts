import { toSafeNumber } from '@/lib/values';

export interface ChartSeries {
  name: string;
  /** By day; a missing value is drawn as 0, and so is one that is no number. */
  data: readonly (number | null)[];
  color: string;
}

export const CHART_HEIGHT = 190;
/** Around the lines. */
const LEFT = 35;
const RIGHT = 30;
const TOP = 20;
const BOTTOM = 40;

const TICKS = [0, 1, 2, 3, 4, 5];
const FONT_SIZE = 10;

/** Of a character, in font sizes: an iPhone's digits are the widest. */
const CHARACTER_WIDTH = 0.65;

/** Long texts are written smaller: else they would be cut, or run into each other. */
const fontSizeFor = (texts: readonly string[], room: number, largest: number) =>
  Math.min(largest, room / (CHARACTER_WIDTH * Math.max(1, ...texts.map(({ length }) => length))));

/**
 * Where all parts of a line chart lie, points from its upper left corner. `scale`: how many times their
 * normal size its texts have. Larger ones name each second day where all have no room.
 */
export function layOutChart(
  times: readonly string[],
  series: readonly ChartSeries[],
  width: number,
  scale = 1,
) {
  const left = LEFT * scale;
  const plotWidth = width - left - RIGHT;
  const plotHeight = CHART_HEIGHT - TOP - BOTTOM;
  const values = series.flatMap(({ data }) => data.map((value) => toSafeNumber(value)));
  const [lowest, highest] = [Math.min(0, ...values), Math.max(1, ...values)];
  const yOf = (value: number) =>
    TOP + plotHeight - ((value - lowest) / (highest - lowest)) * plotHeight;
  /** Labels and points are spread by their own counts. */
  const xOf = (place: number, count: number) => left + (place / Math.max(count - 1, 1)) * plotWidth;

  const fontSize = FONT_SIZE * scale;
  const gap = plotWidth / Math.max(times.length - 1, 1);
  const every = scale > 1 && fontSizeFor(times, gap - 4, fontSize) < fontSize ? 2 : 1;
  const step = Math.ceil(highest) / (TICKS.length - 1);
  const ticks = TICKS.map((i) => ({ y: yOf(i * step), text: (i * step).toFixed(1) }));
  return {
    ticks: {
      left,
      right: width - RIGHT,
      marks: ticks,
      fontSize: fontSizeFor(
        ticks.map(({ text }) => text),
        left - 5,
        fontSize,
      ),
    },
    labels: {
      y: CHART_HEIGHT - BOTTOM + 15 * scale,
      marks: times
        .map((text, i) => ({ x: xOf(i, times.length), text }))
        .filter((_, i) => i % every === 0),
      fontSize: fontSizeFor(times, every * gap - 4, fontSize),
    },
    lines: series.map(({ name, color, data }) => ({
      name,
      color,
      points: data.map((value, i) => ({ x: xOf(i, data.length), y: yOf(toSafeNumber(value)) })),
    })),
  };
}
