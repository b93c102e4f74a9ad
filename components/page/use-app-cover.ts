import { useIsFocused } from 'expo-router';
import { useEffect } from 'react';
import { hideLoading, showLoading } from '@/stores/feedback/loading';

/**
 * Covers the app while this screen is busy, and no longer than the screen is in front. `title`, in the
 * user's language, says with what.
 */
export function useAppCover(isBusy: boolean, title?: string) {
  const isCovering = useIsFocused() && isBusy;
  useEffect(() => {
    if (!isCovering) return;
    showLoading(title);
    return hideLoading;
  }, [isCovering, title]);
}
