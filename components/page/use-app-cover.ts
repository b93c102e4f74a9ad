import { useIsFocused } from 'expo-router';
import { useEffect } from 'react';
import { hideLoading, showLoading } from '@/stores/feedback/loading';

/** Covers the app while this screen is busy, and no longer than the screen is in front. */
export function useAppCover(isBusy: boolean) {
  const isCovering = useIsFocused() && isBusy;
  useEffect(() => {
    if (!isCovering) return;
    showLoading();
    return hideLoading;
  }, [isCovering]);
}
