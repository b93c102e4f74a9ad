import { memo, type ReactNode, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { designTokens } from '@/components/theme/tokens';
import { ignoreClicksOfDrag, keepFromScrolling } from '@/platform/mouse-drag';
import { type Drag, dropPlace, placeDuring } from './row-order';

/** How long a finger rests on a row before it lifts it. */
const HOLD_MS = 180;
/** The click that ends a mouse drag comes within this time. */
const CLICK_MS = 100;
/** Farther than any window is high. */
const FAR = 10_000;
const GAP = 10;

export interface RowPlace {
  /** From 1; during a drag as the rows would stand after it. */
  number: number;
  isLifted: boolean;
  /** Drags the row: for the part of it that the user can take hold of. */
  gesture: PanGesture;
}

interface RowListProps<Item> {
  items: readonly Item[];
  keyOf: (item: Item) => string;
  /** Another function draws all rows anew. */
  renderRow: (item: Item, place: RowPlace) => ReactNode;
  /** Also how far a finger moves for each place. */
  rowHeight: number;
  /** Without it the rows stay where they are. */
  onMove?: (from: number, to: number) => void;
  /** Stands there while there are no rows. */
  empty: ReactNode;
}

/**
 * A short list whose rows the user drags into another order. During a drag the rows keep their order
 * and are only shifted, since a phone takes the finger away from a view that leaves its place.
 */
export function RowList<Item>(props: RowListProps<Item>) {
  const { items, keyOf, renderRow, rowHeight, empty } = props;
  const list = useRef<View>(null);
  const [held, hands] = useDrag(props, list);
  const drag = held && isThere(held, props) ? held : null;

  const scroll = useRef<ScrollView>(null);
  /** From one row to the next. */
  const pitch = useRef(rowHeight + GAP);
  /** Where the user types. The keyboard may leave the list less room than it needs to show that. */
  const typing = useRef(-1);

  return (
    <View ref={list} style={styles.list}>
      <ScrollView
        ref={scroll}
        bounces={false}
        keyboardShouldPersistTaps="handled"
        scrollEnabled={!drag}
        showsVerticalScrollIndicator={false}
        onLayout={() => {
          if (typing.current < 0) return;
          scroll.current?.scrollTo({ y: typing.current * pitch.current, animated: false });
        }}
        contentContainerStyle={[designTokens.COLUMN_VIEW_STYLE, styles.content]}
      >
        {items.length === 0 && empty}
        {items.map((item, i) => {
          const key = keyOf(item);
          const place = drag ? placeDuring(drag, i) : i;
          const isLifted = drag?.key === key;
          const translateY = isLifted
            ? drag.offset + (place - i) * (pitch.current - rowHeight)
            : (place - i) * pitch.current;
          return (
            <View
              key={key}
              onLayout={({ nativeEvent }) => {
                pitch.current = nativeEvent.layout.height + GAP;
              }}
              onFocus={() => {
                typing.current = i;
              }}
              onBlur={() => {
                typing.current = -1;
              }}
              style={[
                translateY !== 0 && { transform: [{ translateY }] },
                isLifted && styles.lifted,
              ]}
            >
              <Row
                item={item}
                rowKey={key}
                number={place + 1}
                isLifted={isLifted}
                renderRow={renderRow}
                hands={hands}
              />
            </View>
          );
        })}
      </ScrollView>
    </View>
  );
}

const isThere = <Item,>({ from, key }: Drag, { items, keyOf }: RowListProps<Item>) =>
  from < items.length && keyOf(items[from]!) === key;

/** What a finger does to the rows. */
interface Hands {
  lift(key: string, y: number): void;
  carry(y: number): void;
  drop(): void;
}

function useDrag<Item>(props: RowListProps<Item>, list: { current: View | null }) {
  const [drag, setDrag] = useState<Drag | null>(null);
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });

  const [hands, isDragging] = useMemo(() => {
    /** Also before React has drawn it. */
    let current: Drag | null = null;
    let droppedAt = Number.NEGATIVE_INFINITY;
    const hold = (next: Drag | null) => {
      current = next;
      setDrag(next);
    };
    const hands: Hands = {
      lift(key, startY) {
        const { items, keyOf, onMove } = latest.current;
        const from = items.findIndex((item) => keyOf(item) === key);
        if (onMove && from >= 0) hold({ key, from, to: from, startY, offset: 0 });
      },
      carry(y) {
        const { items, rowHeight } = latest.current;
        if (!current || items.length < 2) return;
        const offset = y - current.startY;
        if (offset === current.offset) return;
        const to = dropPlace(current.from, offset, rowHeight, items.length);
        hold({ ...current, offset, to });
      },
      // The new order and the end of the drag show at once.
      drop() {
        if (!current) return;
        const { from, to } = current;
        const isMoved = from !== to && isThere(current, latest.current);
        hold(null);
        droppedAt = performance.now();
        if (isMoved) latest.current.onMove?.(from, to);
      },
    };
    return [hands, () => current !== null || performance.now() - droppedAt < CLICK_MS] as const;
  }, []);

  useEffect(() => {
    const undo = [
      ignoreClicksOfDrag(list.current, isDragging),
      keepFromScrolling(list.current, isDragging),
    ];
    return () => {
      for (const end of undo) end();
    };
  }, [list, isDragging]);
  return [drag, hands] as const;
}

interface RowProps<Item> {
  item: Item;
  rowKey: string;
  number: number;
  isLifted: boolean;
  renderRow: RowListProps<Item>['renderRow'];
  hands: Hands;
}

/** Drawn anew only when it changes its place. */
const Row = memo(function Row<Item>({
  item,
  rowKey,
  number,
  isLifted,
  renderRow,
  hands,
}: RowProps<Item>) {
  const gesture = useMemo(
    () =>
      Gesture.Pan()
        .activateAfterLongPress(HOLD_MS)
        // Else a finger that comes in one go to where it counts as moved lifts the row at once.
        .minDistance(FAR)
        .maxPointers(1)
        .runOnJS(true)
        .withTestId(`row ${rowKey}`)
        .onStart(({ absoluteY }) => hands.lift(rowKey, absoluteY))
        .onUpdate(({ absoluteY }) => hands.carry(absoluteY))
        .onFinalize(() => hands.drop()),
    [rowKey, hands],
  );
  return renderRow(item, { number, isLifted, gesture });
}) as <Item>(props: RowProps<Item>) => ReactNode;

const styles = StyleSheet.create({
  list: { flex: 1, minHeight: 0 },
  content: { flexGrow: 1, gap: GAP, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 96 },
  lifted: {
    zIndex: 10,
    borderRadius: 12,
    opacity: 0.96,
    boxShadow: '0 6px 12px rgba(0, 0, 0, 0.16)',
  },
});
