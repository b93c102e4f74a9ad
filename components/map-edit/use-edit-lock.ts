import type { LayerState } from '@/components/map-scene/use-layers';
import { useAppCover } from '@/components/page/use-app-cover';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';

export interface EditLock {
  /** Tools and check mark are dimmed. */
  isLocked: boolean;
  /** The loading card covers the map. */
  isLoading: boolean;
  /** A request of the editor's own runs, and the app is covered. */
  isRunning: boolean;
  /** Nothing is missing and nothing runs. */
  isReady: boolean;
  /**
   * For taps on tools and the check mark: they do nothing while the editor is locked. After a failed
   * load they say so, and load again.
   */
  whenReady(action: () => void): void;
  /** Covers the app until the action has ended, reload included. One runs at a time. */
  run(action: () => Promise<void>): Promise<void>;
}

/**
 * An editor takes input only while the layer that it edits is there, whole, and no request of its
 * own runs: what the user drew meanwhile would be lost, and half a list would go out as the whole.
 */
export function useEditLock<Layer extends string>(
  scene: Record<Layer, LayerState> & { isLoading: boolean; reload(): unknown },
  layer: Layer,
): EditLock {
  const { t } = useAppTranslation();
  const [run, isRunning] = useSingleFlight((action: () => Promise<void>) => action());
  useAppCover(isRunning);
  const isLoading = scene.isLoading || scene[layer] === 'loading';
  const isLocked = isLoading || isRunning;
  return {
    isLocked,
    isLoading: isLoading && !isRunning,
    isRunning,
    isReady: !isLocked && scene[layer] === 'ready',
    whenReady(action) {
      if (isLocked) return;
      if (scene[layer] === 'ready') return action();
      showAppWarningToastV2(t('t_failed_to_get_data'));
      scene.reload();
    },
    run,
  };
}
