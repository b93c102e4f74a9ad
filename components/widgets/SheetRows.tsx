import { type ReactNode, type RefObject, useMemo, useState } from 'react';
import { ScrollView, useWindowDimensions } from 'react-native';
import { useTextScale } from '@/components/theme/letters';

interface SheetRowsProps {
  ref?: RefObject<ScrollView | null>;
  count: number;
  /** So many show at most. */
  most: number;
  /** The least height of a row. */
  rowHeight: number;
  children: ReactNode;
}

/** The rows of a sheet. The last one that shows is cut through where there are more. */
export function SheetRows({ ref, count, most, rowHeight, children }: SheetRowsProps) {
  const { height } = useWindowDimensions();
  const expected = Math.max(rowHeight, 24 + 22 * useTextScale());
  const [cut, setCut] = useState({ height: 0, maxHeight: 0 });
  // Other rows are measured anew.
  const sizes = useMemo(() => ({ count, shown: 0, all: 0 }), [count]);
  const measure = (measured: Partial<typeof sizes>) => {
    const { shown, all } = Object.assign(sizes, measured);
    if (shown === 0 || shown > all - 1) return;
    const row = all / count;
    const rows = shown / row;
    const part = rows % 1;
    // That is through its text.
    if (part > 0.4 && part < 0.6) return;
    setCut({ height, maxHeight: (Math.max(0, Math.floor(rows - 0.5)) + 0.5) * row });
  };
  return (
    <ScrollView
      ref={ref}
      showsVerticalScrollIndicator={false}
      onLayout={({ nativeEvent: { layout } }) => measure({ shown: layout.height })}
      onContentSizeChange={(_, all) => measure({ all })}
      style={{ maxHeight: cut.height === height ? cut.maxHeight : most * expected }}
    >
      {children}
    </ScrollView>
  );
}
