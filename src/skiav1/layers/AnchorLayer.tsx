import { Group, Line } from '@shopify/react-native-skia';

const REACH = 10;
const stroke = { color: 'rgba(255, 0, 0, 0.8)', strokeWidth: 1.5 };

interface Props {
  /** Screen points. */
  centerX: number;
  centerY: number;
  visible?: boolean;
}

/** The cross at the centre of the view, where new items are put. */
export function AnchorLayer({ centerX: x, centerY: y, visible = true }: Props) {
  if (!visible) return null;
  return (
    <Group>
      <Line p1={{ x: x - REACH, y }} p2={{ x: x + REACH, y }} {...stroke} />
      <Line p1={{ x, y: y - REACH }} p2={{ x, y: y + REACH }} {...stroke} />
    </Group>
  );
}
