import { Group } from '@shopify/react-native-skia';
import type { ReactNode } from 'react';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';

interface Props {
  id: string;
  /** What the edit values hold; given while the layer is edited. */
  editId?: SharedValue<string>;
  children: ReactNode;
}

/** An item as it is stored. It gives way to its edit copy in the very frame in which the edit values hold it. */
export const StoredCopy = ({ editId, ...props }: Props) =>
  editId ? <YieldingCopy {...props} editId={editId} /> : props.children;

function YieldingCopy({ id, editId, children }: Required<Props>) {
  const opacity = useDerivedValue(() => (editId.get() === id ? 0 : 1));
  return <Group opacity={opacity}>{children}</Group>;
}
