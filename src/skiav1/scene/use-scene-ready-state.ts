import { useCallback, useState } from 'react';

/** The two calls end the wait for the key that held when they were made: a late one ends no other. */
export interface SceneReadyState {
  isPageReady: boolean;
  isSceneLoading: boolean;
  /** For the view, when the map image stands in place. */
  handleSceneReady(): void;
  /** For the screen, when there is no image to wait for. */
  markSceneLoaded(): void;
}

/** Whether a screen still waits for its scene; a new key starts a new wait. */
export function useSceneReadyState({
  pageReady,
  sceneLoadKey,
  waitForRasterReady = true,
}: {
  pageReady: boolean;
  sceneLoadKey: string;
  waitForRasterReady?: boolean;
}): SceneReadyState {
  const [loadedKey, setLoadedKey] = useState('');
  const markSceneLoaded = useCallback(() => setLoadedKey(sceneLoadKey), [sceneLoadKey]);

  return {
    isPageReady: pageReady,
    isSceneLoading:
      pageReady && waitForRasterReady && sceneLoadKey !== '' && sceneLoadKey !== loadedKey,
    handleSceneReady: markSceneLoaded,
    markSceneLoaded,
  };
}
