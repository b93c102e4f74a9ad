/*
 * Lays the items out in a horizontal scroll view and marks the page in view with dots. The scroll
 * position alone decides which dot is dark; there is no way to set the page from outside.
 */
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';

interface SwiperProps<T> {
  data: readonly T[];
  /**
   * Called for all items on each render, not just for the one in view.
   */
  renderItem: (item: T) => ReactNode;
  /** Of each page. */
  width: number;
}

/** Pages side by side, one at a time. */
export function Swiper<T>({ data, renderItem, width }: SwiperProps<T>) {
  const [current, setCurrent] = useState(0);
  // The dot changes half way: at a width of 343, an offset of 171 rounds to page 0 and 172 to page
  // 1. Box and pages share one width because paging stops at multiples of the scroll view's own. A
  // single page gets no dots.
  return (
    <View style={[styles.box, { width }]}>
      <ScrollView
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => setCurrent(Math.round(nativeEvent.contentOffset.x / width))}
      >
        {data.map((item, i) => (
          <View key={`swiper-${String(i)}`} style={{ width }}>
            {renderItem(item)}
          </View>
        ))}
      </ScrollView>
      {data.length > 1 && (
        <View aria-hidden style={styles.dots}>
          {data.map((_, i) => (
            <View key={String(i)} style={[styles.dot, i === current && styles.current]} />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { borderRadius: 12, overflow: 'hidden', backgroundColor: colors.white },
  dots: { flexDirection: 'row', justifyContent: 'center', paddingVertical: 10 },
  dot: { width: 8, height: 8, marginHorizontal: 4, borderRadius: 4, backgroundColor: '#C8C8C8' },
  current: { backgroundColor: '#333333' },
});
