import { router } from 'expo-router';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import { isAccepted } from '@/components/page/answers';
import { useInFront } from '@/components/shell/use-in-front';
import type { ApiResponse } from '@/lib/client';
import { useAppTranslation } from '@/locales';
import type { EditCategory } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';

/**
 * For editors that send all their items at once: shows what has come of it, and closes the editor
 * after a good answer, once it is in front. Its items must not go out twice, so keep it locked until
 * then.
 */
export function useSaveAll(scene: MapSceneState, ...saved: EditCategory[]) {
  const { t } = useAppTranslation();
  const inFront = useInFront();
  return async (request: Promise<ApiResponse<unknown>>) => {
    if (!(await isAccepted(request))) return;
    showAppSuccessToastV2((await request).message || t('t_save_success'));
    scene.run(() => {
      for (const category of saved) sceneManager.clearEditStatus(category);
    });
    if (await inFront()) router.back();
  };
}
