import { useLayoutEffect } from 'react';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { SceneMode } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import type { EditLock } from './use-edit-lock';

/** What taps on the map do now. Whatever failed to load can only be looked at. */
export function useEditMode({ run }: Pick<MapSceneState, 'run'>, lock: EditLock, mode: SceneMode) {
  const shown = lock.isLocked || lock.isReady ? mode : 'navigate';
  useLayoutEffect(() => run(() => sceneManager.setMode(shown)), [run, shown]);
}
