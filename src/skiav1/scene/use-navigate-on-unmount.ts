import { useEffect } from 'react';
import { currentSceneClaim } from './claim';
import type { SceneManager } from './manager';

/** For the map view: editing ends with it, unless the scene has been set up anew since it came. */
export function useNavigateOnUnmount(manager: SceneManager) {
  useEffect(() => {
    let claim = currentSceneClaim();
    // The screen around the view claims the scene in an effect that runs right after this one.
    queueMicrotask(() => {
      claim = currentSceneClaim();
    });
    return () => claim.run(() => manager.setMode('navigate'));
  }, [manager]);
}
