import { type ReactNode, type Ref, useImperativeHandle, useRef } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, ScrollView } from 'react-native';

export interface SnappingScrollProps {
  ref?: Ref<SnappingScrollHandle>;
  /** Of every child. */
  rowHeight: number;
  /** Empty space above the first and below the last child. */
  inset: number;
  /** The user begins to move it. */
  onGrab: () => void;
  onMove: (offset: number) => void;
  /** It came to rest; may come more than once. */
  onRest: (offset: number) => void;
  children: ReactNode[];
}

export interface SnappingScrollHandle {
  scrollTo(offset: number, animated: boolean): void;
}

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

/** A vertical list that always stops on a row: after a fling, on the next one. */
export function SnappingScroll({
  ref,
  rowHeight,
  inset,
  onGrab,
  onMove,
  onRest,
  children,
}: SnappingScrollProps) {
  const list = useRef<ScrollView>(null);
  useImperativeHandle(
    ref,
    () => ({ scrollTo: (y, animated) => list.current?.scrollTo({ y, animated }) }),
    [],
  );
  const offset = ({ nativeEvent }: ScrollEvent) => nativeEvent.contentOffset.y;
  return (
    <ScrollView
      ref={list}
      snapToInterval={rowHeight}
      disableIntervalMomentum
      decelerationRate="fast"
      bounces={false}
      overScrollMode="never"
      nestedScrollEnabled
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingVertical: inset }}
      scrollEventThrottle={16}
      onScrollBeginDrag={onGrab}
      onScroll={(event) => onMove(offset(event))}
      onScrollEndDrag={(event) => {
        // A faster release runs on, and its momentum ends later.
        if (Math.abs(event.nativeEvent.velocity?.y ?? 0) <= 0.01) onRest(offset(event));
      }}
      onMomentumScrollEnd={(event) => onRest(offset(event))}
    >
      {children}
    </ScrollView>
  );
}
