/*
 * Draws a row of tabs in a sideways scroller, with a sliding mark and a white fade at an edge that
 * hides more. Layout runs in two passes: labels are measured at their natural width, then those
 * widths become the tabs' least widths and the row is laid out again. The places of the tabs are
 * kept to position the mark and to centre the shown tab. The scroll offset is a shared value, so
 * scrolling changes the fades without rendering the row.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  type SharedValue,
  useAnimatedRef,
  useAnimatedScrollHandler,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';

interface ModeTabsProps {
  tabs: { type: string; label: string }[];
  shownType: string;
  disabled: boolean;
  onPress: (type: string) => void;
}

const LEAST_TAB = 74;
const TAB_PADDING = 12;
const LEAST_MARK = 24;
/** Less than this doesn't count as scrolled, or as too wide. */
const TOLERANCE = 4;
const SLIDE = { duration: 220 };

/** Tabs with a mark that slides to the shown one. Where they don't fit, they scroll. */
export function ModeTabs({ tabs, shownType, disabled, onPress }: ModeTabsProps) {
  const scroller = useAnimatedRef<Animated.ScrollView>();
  const [viewport, setViewport] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);
  const overflow = Math.max(contentWidth - viewport, 0);
  /** Of the labels, once they are measured: from then on the tabs share the row, but cut none. */
  const [labelWidths, setLabelWidths] = useState<Record<string, number>>({});
  // A label 80 wide gives a tab of at least 80 + 2 * 12 = 104; one 40 wide comes to 64, so
  // LEAST_TAB lifts it to 74. With a basis of 0 the tabs grow to equal shares, except where a
  // least width asks for more.
  const shareOf = (label: string) => {
    const width = labelWidths[label];
    // Until then the tab keeps its natural width, so that the label is measured uncut.
    if (width === undefined) return;
    return { flexBasis: 0, minWidth: Math.max(LEAST_TAB, width + 2 * TAB_PADDING) };
  };

  const offset = useSharedValue(0);
  const markX = useSharedValue(0);
  const markWidth = useSharedValue(LEAST_MARK);
  const follow = useAnimatedScrollHandler(({ contentOffset }) => offset.set(contentOffset.x));
  const mark = useAnimatedStyle(() => ({
    width: markWidth.get(),
    transform: [{ translateX: markX.get() }],
  }));

  const places = useRef(new Map<string, { x: number; width: number }>()).current;
  const showTab = () => {
    const place = places.get(shownType);
    // Whichever comes last starts the move: the tab's layout calls showTab itself, and a new
    // viewport runs the effect.
    if (!place || viewport === 0) return;
    const middle = place.x + place.width / 2;
    // A tab at 200 that is 100 wide has its middle at 250, so a viewport of 300 scrolls to 100.
    // Near the start the result would be negative, hence the 0.
    scroller.current?.scrollTo({ x: Math.max(middle - viewport / 2, 0), animated: true });
    // The mark lies in the scrolled content, so the tab's x is right for it without taking off the
    // scroll offset.
    markX.set(withTiming(place.x, SLIDE));
    markWidth.set(withTiming(Math.max(place.width, LEAST_MARK), SLIDE));
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: the rest stays the same
  useEffect(showTab, [shownType, viewport]);

  return (
    <View>
      <View style={styles.rail} />
      <Animated.ScrollView
        ref={scroller}
        horizontal
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={follow}
        onLayout={({ nativeEvent }) => setViewport(nativeEvent.layout.width)}
        onContentSizeChange={setContentWidth}
        contentContainerStyle={styles.row}
      >
        {tabs.map(({ type, label }) => {
          const isShown = type === shownType;
          return (
            <Pressable
              key={type}
              accessibilityRole="tab"
              accessibilityState={{ selected: isShown, disabled }}
              disabled={disabled}
              onPress={() => onPress(type)}
              onLayout={({ nativeEvent: { layout } }) => {
                // Stored first, because showTab reads it. Layout comes again once the least widths
                // apply, and the mark then follows its tab.
                places.set(type, layout);
                if (isShown) showTab();
              }}
              style={fading([styles.tab, shareOf(label)], disabled && !isShown && styles.locked)}
            >
              <ThemedText
                // Else no half a tab at the edge says that there are more.
                isFramed
                onLayout={({ nativeEvent: { layout } }) => {
                  const width = Math.ceil(layout.width);
                  // Handing back the same object for an unchanged width lets React skip another
                  // render and layout.
                  setLabelWidths((held) =>
                    held[label] === width ? held : { ...held, [label]: width },
                  );
                }}
                style={[styles.label, isShown && styles.shownLabel]}
              >
                {label}
              </ThemedText>
            </Pressable>
          );
        })}
        <Animated.View style={[styles.mark, mark]} />
      </Animated.ScrollView>
      <EdgeFade side="left" offset={offset} overflow={overflow} />
      <EdgeFade side="right" offset={offset} overflow={overflow} />
    </View>
  );
}

interface EdgeFadeProps {
  side: 'left' | 'right';
  offset: SharedValue<number>;
  /** How far the tabs can be scrolled. */
  overflow: number;
}

/** Shows that there is more behind the edge. */
function EdgeFade({ side, offset, overflow }: EdgeFadeProps) {
  const isLeft = side === 'left';
  const shown = useAnimatedStyle(() => {
    // With an overflow of 120 and an offset of 0, the left hides 0 and the right 120, so the right
    // fade alone shows. At 118 the right hides 2, which is within TOLERANCE, and its fade goes.
    const hidden = isLeft ? Math.min(offset.get(), overflow) : overflow - offset.get();
    return { opacity: hidden > TOLERANCE ? 1 : 0 };
  });
  return (
    <Animated.View style={[styles.fade, { [side]: 0 }, shown]}>
      <Svg width="100%" height="100%" viewBox="0 0 24 40" preserveAspectRatio="none">
        <Defs>
          <LinearGradient
            id={`clean-mode-${side}-fade`}
            x1={isLeft ? 0 : 1}
            x2={isLeft ? 1 : 0}
            y1={0}
            y2={0}
          >
            <Stop offset={0} stopColor={colors.white} />
            <Stop offset={1} stopColor={colors.white} stopOpacity={0} />
          </LinearGradient>
        </Defs>
        <Rect width={24} height={40} fill={`url(#clean-mode-${side}-fade)`} />
      </Svg>
    </Animated.View>
  );
}

/**
 * The rail is 1 high and lies 1 above the bottom, so it runs behind the middle of the 3 high mark.
 * The row's bottom padding keeps the tabs clear of both.
 */
const styles = StyleSheet.create({
  rail: {
    position: 'absolute',
    right: 8,
    bottom: 1,
    left: 8,
    height: 1,
    backgroundColor: colors.border,
  },
  row: { flexGrow: 1, gap: 6, paddingHorizontal: 8, paddingBottom: 3 },
  tab: {
    flexGrow: 1,
    minWidth: LEAST_TAB,
    minHeight: 44,
    paddingHorizontal: TAB_PADDING,
    alignItems: 'center',
    justifyContent: 'center',
  },
  locked: { opacity: 0.4 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '500', textAlign: 'center' },
  shownLabel: { color: colors.blue },
  mark: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    height: 3,
    borderRadius: 1.5,
    backgroundColor: colors.blue,
  },
  fade: { position: 'absolute', top: 0, bottom: 0, width: 24, pointerEvents: 'none' },
});
