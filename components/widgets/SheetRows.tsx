import { type ReactNode, type RefObject, useState } from 'react';
import { ScrollView, useWindowDimensions } from 'react-native';
import { useTextScale } from '@/components/theme/letters';

interface SheetRowsProps {
  ref?: RefObject<ScrollView | null>;
  count: number;
  /** So many show at most. */
  most: number;
  /** Of a row at normal size of its letters. */
  rowHeight: number;
  children: ReactNode;
}

/** The rows of a sheet. The last one that shows is cut through where there are more. */
export function SheetRows({ ref, count, most, rowHeight, children }: SheetRowsProps) {
  const { height } = useWindowDimensions();
  const row = Math.max(rowHeight, 24 + 22 * useTextScale());
  /** What a low window leaves of them. */
  const [left, setLeft] = useState({ height, rows: most });
  const rows = left.height === height ? left.rows : most;
  return (
    <ScrollView
      ref={ref}
      showsVerticalScrollIndicator={false}
      onLayout={({ nativeEvent: { layout } }) => {
        const fit = layout.height / row;
        if (fit < Math.min(rows, count) - 0.1)
          setLeft({ height, rows: Math.floor(fit - 0.4) + 0.5 });
      }}
      style={{ maxHeight: rows * row }}
    >
      {children}
    </ScrollView>
  );
}
