import { useModeOptions } from '@/components/clean-mode/gears';
import { useFeatureFlag, useLocaleRobotStore } from '@/stores/locale';

/** What the robot on whose own network the phone is can clean with. */
export function useTaskModes() {
  const model = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotModel);
  return useModeOptions(model, useFeatureFlag('DUST_MOP_VACUUM_PARAMS_SUPPORT'));
}
