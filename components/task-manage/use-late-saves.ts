import { useNavigation } from 'expo-router';
import { useEffect } from 'react';
import { onTaskSave } from '@/stores/task-saves';

/** Loads the list anew after a save that ends while the user is back at it. Else his return does. */
export function useLateSaves(reload: () => void) {
  const navigation = useNavigation();
  useEffect(
    () =>
      onTaskSave(() => {
        if (navigation.isFocused()) reload();
      }),
    [navigation, reload],
  );
}
