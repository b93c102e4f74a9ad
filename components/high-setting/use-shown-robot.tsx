import { type ComponentType, type ReactNode, useEffect, useMemo, useRef } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { getDeviceUseStatusApi, type RobotFeatureFlags } from '@/api/device';
import { dataOf } from '@/components/page/answers';
import { useLoad } from '@/components/page/use-load';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import type { RobotModel } from '@/config/robots/models';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useUserStore } from '@/stores';
import { showAppAlert } from '@/stores/feedback/alert';
import { useRobotModel, useRobotStore } from '@/stores/robot-store';

export interface ShownRobot {
  /** "" without any robot. */
  id: string;
  model: RobotModel;
  flags: RobotFeatureFlags;
}

const NO_FLAGS: RobotFeatureFlags = {};

/**
 * The robot that these pages are about. It stays while its record is away, as after a lost link, and
 * changes only with one of its values.
 */
export function useShownRobot(): ShownRobot {
  const id = useRobotStore(({ usedRobotId }) => usedRobotId);
  const model = useRobotModel();
  // Each status frame brings a new record of the same flags.
  const flags = useRobotStore(useShallow(({ lastRobot }) => lastRobot?.robotFeature ?? NO_FLAGS));
  return useMemo(() => ({ id, model, flags }), [id, model, flags]);
}

/** The pages don't name their robot: whoever has another one by now is to know which one he sets. */
function useChangeNotice(id: string) {
  const known = useRef(id);
  useEffect(() => {
    if (!id || id === known.current) return;
    if (known.current) {
      const title = wordsOf(useRobotStore.getState().lastRobot?.name);
      showAppAlert({ title, message: 't_settings_of_another_device' });
    }
    known.current = id;
  }, [id]);
}

/**
 * The screen of a page about that robot: `export const SpeedScreen = forShownRobot(SpeedPage)`. Another
 * robot begins the page anew: what it held of the former one ends with it.
 */
export const forShownRobot = (Page: ComponentType<{ robot: ShownRobot }>) =>
  function ShownRobotScreen() {
    const robot = useShownRobot();
    useChangeNotice(robot.id);
    const page = <Page key={robot.id} robot={robot} />;
    return robot.id ? page : <RobotSearch>{page}</RobotSearch>;
  };

/** Where the app has just started, nobody has told yet which robot the user has: perhaps none. */
function RobotSearch({ children }: { children: ReactNode }) {
  const { t } = useAppTranslation();
  const search = useLoad(
    async (signal) => {
      if (!useUserStore.getState().token) return;
      const robot = await dataOf(getDeviceUseStatusApi());
      if (robot?.id && !signal.aborted) useRobotStore.getState().SET_ROBOT_INFO(robot);
    },
    [],
    { isEmpty: () => false, log: '[settings] robot' },
  );
  if (search.state === 'ready') return children;
  return (
    <SettingPage title={t('t_advanced_setting')} load={search}>
      {null}
    </SettingPage>
  );
}
