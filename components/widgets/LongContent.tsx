import { useRef } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

/** What a dialog says: whoever doesn't see its end has to see that it goes on. */
export function LongContent(scroll: ScrollViewProps) {
  const view = useRef<ScrollView>(null);
  return (
    <ScrollView
      ref={view}
      persistentScrollbar
      onContentSizeChange={() => view.current?.flashScrollIndicators()}
      {...scroll}
    />
  );
}
