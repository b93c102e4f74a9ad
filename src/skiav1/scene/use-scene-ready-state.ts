import { useCallback, useLayoutEffect, useRef, useState } from 'react';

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
  const currentKey = useRef(sceneLoadKey);
  useLayoutEffect(() => {
    currentKey.current = sceneLoadKey;
  });
  const markSceneLoaded = useCallback(() => setLoadedKey(currentKey.current), []);

  return {
    isPageReady: pageReady,
    isSceneLoading:
      pageReady && waitForRasterReady && sceneLoadKey !== '' && sceneLoadKey !== loadedKey,
    handleSceneReady: markSceneLoaded,
    markSceneLoaded,
  };
}
