/*
 * Draws what moves with the finger: the line under edit and a cursor around the touch. Both follow
 * the shared values of `hand` through derived values, so they change without a React render. Their
 * elements stay mounted, and with nothing to show the group turns transparent while fallbacks fill
 * in position, colour and size. The line is drawn under the view's scale and divides by it what
 * must keep its size on screen; the cursor is in screen points and multiplies the pen's size
 * instead.
 */
import { Circle, Group, Line } from '@shopify/react-native-skia';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import { colors } from '@/components/theme/colors';
import type { SketchHand } from './sketch-hand';
import { GROUND } from './stroke-drawing';

const RIM = 'rgba(15, 23, 42, 0.72)';
const ERASER_RING = 'rgba(0, 0, 0, 0.88)';
const round = { style: 'stroke', strokeCap: 'round', strokeJoin: 'round' } as const;

const nowhere = { x: 0, y: 0 };

interface LineProps {
  hand: SketchHand;
  /** Of the view. */
  scale: SharedValue<number>;
  hasHandles: boolean;
}

/** The line under edit. */
export function LiveLine({ hand, scale, hasHandles }: LineProps) {
  // The line in the hand goes before the kept one; with neither, the group is hidden.
  const line = useDerivedValue(() => (hand.line.get() ?? hand.keptLine.get())?.stroke ?? null);
  const start = useDerivedValue(() => line.get()?.points[0] ?? nowhere);
  const end = useDerivedValue(() => line.get()?.points[1] ?? nowhere);
  const color = useDerivedValue(() => line.get()?.color ?? GROUND);
  const width = useDerivedValue(() => line.get()?.size ?? 0);
  // One unit shows on each side: a line of 4 gets a rim of 6.
  const rimWidth = useDerivedValue(() => width.get() + 2);
  const visible = useDerivedValue<number>(() => (line.get() ? 1 : 0));
  // Only a white line that is in the hand has a rim, not a kept one. The comparison is by text:
  // `#ffffff` counts, another spelling of white does not.
  const rimVisible = useDerivedValue<number>(() =>
    hand.line.get() && color.get().toUpperCase() === '#FFFFFF' ? 1 : 0,
  );
  // Keeps the handles the same size at every zoom: at scale 2 the radius is 5 units, which shows
  // as 10 points.
  const outer = useDerivedValue(() => 10 / scale.get());
  const inner = useDerivedValue(() => 6 / scale.get());
  return (
    <Group opacity={visible}>
      <Line
        {...round}
        p1={start}
        p2={end}
        color={RIM}
        strokeWidth={rimWidth}
        opacity={rimVisible}
      />
      <Line {...round} p1={start} p2={end} color={color} strokeWidth={width} />
      {hasHandles &&
        [start, end].map((point, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: always these two
          <Group key={i}>
            <Circle c={point} r={outer} color="rgba(255, 255, 255, 0.9)" />
            <Circle c={point} r={inner} color={colors.deepBlue} />
          </Group>
        ))}
    </Group>
  );
}

/** Around the finger, which hides what it draws. In screen points. */
export function TouchCursor({ hand, scale }: { hand: SketchHand; scale: SharedValue<number> }) {
  const centre = useDerivedValue(() => hand.cursor.get() ?? nowhere);
  const visible = useDerivedValue<number>(() => (hand.cursor.get() ? 1 : 0));
  const color = useDerivedValue(() => hand.cursor.get()?.pen.color ?? GROUND);
  // An eraser has its own ring colour, while the dot keeps the pen's.
  const ringColor = useDerivedValue(() =>
    hand.cursor.get()?.pen.tool === 'eraser' ? ERASER_RING : color.get(),
  );
  // The pen's size is a diameter in units of the picture: 10 at scale 2 gives a radius of 10
  // points.
  const radius = useDerivedValue(() => ((hand.cursor.get()?.pen.size ?? 0) * scale.get()) / 2);
  // Stays 6 points outside the stroke and never gets smaller than 14: a radius of 3 gives 14, one
  // of 10 gives 16.
  const ring = useDerivedValue(() => Math.max(8, radius.get()) + 6);
  // A thin pen in a view zoomed far out still leaves a dot to see.
  const dot = useDerivedValue(() => Math.max(radius.get(), 1));
  return (
    <Group opacity={visible}>
      <Circle c={centre} r={ring} style="stroke" strokeWidth={2} color={ringColor} />
      <Circle c={centre} r={dot} color={color} />
    </Group>
  );
}
