/*
 * Shows slides one page at a time, with a row of slots below and a mark over the current one. The
 * frame's measured width sets the size of each slide and the length of the scroll. Scrolling
 * writes its offset to a shared value, from which the mark's place is worked out without a React
 * render. A press on a slot only scrolls, and the mark follows by the same path.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Extrapolation,
  interpolate,
  useAnimatedRef,
  useAnimatedScrollHandler,
  useAnimatedStyle,
  useSharedValue,
} from 'react-native-reanimated';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { MetricGrid } from './MetricGrid';
import type { RealtimeMetricItem } from './metrics';

interface Slide {
  title: string;
  /** Of the title. */
  color: string;
  /**
   * Stands at the right end of the title row; without it the title has the row to itself.
   */
  badge?: string;
  metrics: RealtimeMetricItem[];
}

/**
 * The slots and the mark's path both use these two numbers. One slide moves the mark by 16 + 10 =
 * 26 px.
 */
const SLOT_WIDTH = 16;
const SLOT_GAP = 10;

/** Slides to leaf through, with a mark that moves along. */
export function RealtimeInfoCarousel({ slides }: { slides: Slide[] }) {
  // Zero until the first layout. The scroll view waits for a real width, since its slides are
  // sized by it.
  const [width, setWidth] = useState(0);
  const offset = useSharedValue(0);
  const scroller = useAnimatedRef<Animated.ScrollView>();
  const follow = useAnimatedScrollHandler(({ contentOffset }) => offset.set(contentOffset.x));
  const last = slides.length - 1;
  const moved = useAnimatedStyle(() => {
    // At a width of 300 with three slides, offsets 0 to 600 map to 0 to 52 px, so offset 300 puts
    // the mark at 26. The minimum of 1 keeps the range from shrinking to a point before layout or
    // with a single slide, and the clamp keeps the mark inside the row.
    const range = [0, Math.max(width * last, 1)];
    const way = [0, (SLOT_WIDTH + SLOT_GAP) * last];
    const translateX = interpolate(offset.get(), range, way, Extrapolation.CLAMP);
    return { transform: [{ translateX }] };
  });

  return (
    <View style={styles.frame} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      {width > 0 && (
        <Animated.ScrollView
          ref={scroller}
          horizontal
          pagingEnabled
          bounces={false}
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={16}
          onScroll={follow}
        >
          {slides.map((slide, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a slide is its place
            <CarouselSlide key={index} width={width} {...slide} />
          ))}
        </Animated.ScrollView>
      )}
      <View style={styles.slots}>
        {slides.map(({ title }, index) => (
          <Pressable
            // biome-ignore lint/suspicious/noArrayIndexKey: a slide is its place
            key={index}
            accessibilityRole="button"
            accessibilityLabel={title}
            // What the robot does by now changes its name.
            meaning={`${index}`}
            hitSlop={{ top: 12, bottom: 8, left: SLOT_GAP / 2, right: SLOT_GAP / 2 }}
            onPress={() => scroller.current?.scrollTo({ x: width * index, animated: true })}
            style={styles.slot}
          >
            <View style={styles.bar} />
          </Pressable>
        ))}
        <Animated.View style={[styles.mark, moved]} />
      </View>
    </View>
  );
}

/**
 * The hook call inside the markup runs on every render, so the order of hooks holds. With large
 * letters the row may wrap, which lets the badge drop below a long title.
 */
const CarouselSlide = ({ width, title, color, badge, metrics }: Slide & { width: number }) => (
  <View style={[styles.slide, { width }]}>
    <View style={[styles.titleRow, useLargeLetters() && styles.wrapping]}>
      <View style={styles.state}>
        <View style={[styles.dot, { backgroundColor: color }]} />
        <ThemedText numberOfLines={2} style={[styles.title, { color }]}>
          {title}
        </ThemedText>
      </View>
      {badge && <ThemedText style={styles.badge}>{badge}</ThemedText>}
    </View>
    <MetricGrid items={metrics} />
  </View>
);

/**
 * The minimum height and the alignment to the end keep the slots at the foot while the slides are
 * not there yet. The mark lies over the slots but takes no touches, so the slot under it can still
 * be pressed.
 */
const styles = StyleSheet.create({
  frame: {
    minHeight: 116,
    marginHorizontal: 16,
    paddingBottom: 12,
    justifyContent: 'flex-end',
    borderRadius: 12,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
  slide: { paddingHorizontal: 16, paddingTop: 12, gap: 6 },
  titleRow: { minHeight: 20, flexDirection: 'row', alignItems: 'center', gap: 6 },
  wrapping: { flexWrap: 'wrap' },
  state: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 5, height: 5, borderRadius: 2.5 },
  title: { flexShrink: 1, fontSize: 12, lineHeight: 16, fontWeight: '500' },
  badge: {
    flexShrink: 0,
    marginLeft: 'auto',
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 10,
    backgroundColor: '#EAF2FF',
    fontSize: 11,
    lineHeight: 16,
    color: colors.blue,
  },
  slots: { marginTop: 4, alignSelf: 'center', flexDirection: 'row', gap: SLOT_GAP },
  slot: { width: SLOT_WIDTH, height: 8, justifyContent: 'center' },
  bar: { height: 3, borderRadius: 1.5, backgroundColor: colors.border },
  mark: {
    position: 'absolute',
    top: 2,
    left: 0,
    width: SLOT_WIDTH,
    height: 4,
    borderRadius: 2,
    backgroundColor: colors.blue,
    pointerEvents: 'none',
  },
});
