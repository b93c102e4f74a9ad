import { type ComponentProps, type RefObject, useRef } from 'react';
import { ScrollView } from 'react-native';

interface LongContentProps extends Omit<ComponentProps<typeof ScrollView>, 'ref'> {
  ref?: RefObject<ScrollView | null>;
}

/** What a sheet or a dialog holds: whoever doesn't see its end has to see that it goes on. */
export function LongContent({ ref, ...scroll }: LongContentProps) {
  const own = useRef<ScrollView>(null);
  const view = ref ?? own;
  return (
    <ScrollView
      ref={view}
      persistentScrollbar
      onContentSizeChange={() => view.current?.flashScrollIndicators()}
      {...scroll}
    />
  );
}
