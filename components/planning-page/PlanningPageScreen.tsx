import { useFocusEffect } from 'expo-router';
import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MapPanel } from '@/components/map-scene/MapPanel';
import { listOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { IconButton } from '@/components/page/IconButton';
import { NavBar } from '@/components/page/NavBar';
import { useLoad } from '@/components/page/use-load';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useHandOver } from '@/components/shell/use-hand-over';
import { TASK_MODE } from '@/config/robot-states';
import { useAppTranslation } from '@/locales';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { showAppInfoToastV2, showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import { CreateDialog } from './CreateDialog';
import type { CoverageMode, PlanningMode } from './mode';
import { openPlan } from './open-plan';
import { PlanList } from './PlanList';
import type { PlanAction } from './PlanRow';
import { TaskDialog } from './TaskDialog';
import { useNewPlan } from './use-new-plan';
import { usePlanStart } from './use-plan-start';
import { useShownPlan } from './use-shown-plan';

/** Which plan the map shows; it may be in no list now. */
interface Choice {
  is(plan: PlanningDto): boolean;
  /** The user goes to draw or record it: it shows when he is back. */
  isNew?: true;
}
const NOTHING: Choice = { is: () => false };
const byId = (id: string): Choice => ({ is: ({ planId }) => planId === id });

/** The plans of a map: look at them, create, edit and delete them, and start one. */
export function PlanningPageScreen({ mode }: { mode: PlanningMode }) {
  const { t } = useAppTranslation();
  const { LocatingDialog } = mode;
  const map = mode.useMap();
  const { mapId, robotId, hasFilter } = map;
  const [handOver] = useHandOver();

  const [coverage, chooseCoverage] = useState<CoverageMode>(TASK_MODE.VACUUMING);
  const filtersList = mode.filtersList && hasFilter;
  // Each visit has a list of its own: an edit may change it, and must not begin with the former one.
  const { isReady, view } = map.scene;
  const ask = isReady ? () => listOf(mode.getPlans(map, coverage)) : undefined;
  const load = useLoad(
    mapId !== '' && robotId !== '' ? ask : null,
    [view.key, mapId, robotId, filtersList, filtersList && coverage],
    { log: '[planning-page]' },
  );
  const [isNew, setNew] = useState(() => NOTHING.is);
  // A new one is the first: nobody need look for it at the end of a long list.
  const plans = [...(load.data ?? [])].sort((a, b) => Number(isNew(b)) - Number(isNew(a)));

  const [chosen, choose] = useState(NOTHING);
  const shown = plans.find(chosen.is);
  const isShownLate = useShownPlan(mode, map, { plan: shown, press: chosen, coverage });
  useFocusEffect(
    useCallback(
      () => () => choose((last) => (last.isNew ? { is: last.is } : filtersList ? last : NOTHING)),
      [filtersList],
    ),
  );

  // A robot gives the new one its id later.
  const isUnknown = ({ planId }: PlanningDto) => !plans.some((plan) => plan.planId === planId);
  const creation = useNewPlan(mode, map, { ...load, plans }, () => {
    const is = load.data ? isUnknown : NOTHING.is;
    setNew(() => is);
    choose({ is, isNew: true });
  });
  const start = usePlanStart(mode, map, {
    begin: ({ planId }) => choose(byId(planId)),
    started: () => choose(NOTHING),
  });

  const actions: Record<PlanAction, (plan: PlanningDto) => Promise<unknown>> = {
    async show({ planId }) {
      choose(mode.hidesShown && planId === shown?.planId ? NOTHING : byId(planId));
    },
    start: start.begin,
    edit: (plan) =>
      handOver(async () => {
        if (!(await mode.isFree(plan, map))) return;
        const opened = await mode.edit(plan, map);
        if (opened) return () => openPlan(mode, mapId, opened);
        showAppInfoToastV2(t('t_plan_is_gone'));
        await load.reload();
      }),
    remove: (plan) =>
      handOver(async (ask) => {
        if (!(await mode.isFree(plan, map))) return;
        if (!(await ask({ ...(await mode.whetherToDelete(plan)), danger: true }))) return;
        const words = await mode.remove(plan, map);
        // Without an answer it may be gone.
        if (words === undefined) return void load.reload();
        load.change((list) => list.filter(({ planId }) => planId !== plan.planId));
        showAppSuccessToastV2(words);
      }),
  };
  const latest = useRef(actions);
  useLayoutEffect(() => {
    latest.current = actions;
  });
  const act = useCallback(
    (action: PlanAction, plan: PlanningDto) => latest.current[action](plan),
    [],
  );

  return (
    <CommonPage dismissKeyboardOnPress={false}>
      {/* Else a finger that moves the map leaves the page. */}
      <SwipeBack enabled={false} />
      <NavBar
        title={t('t_plan_manage')}
        headerRight={<IconButton icon="add" label={t('t_create_plan')} onPress={creation.open} />}
      />
      <View style={styles.map}>
        <MapPanel
          scene={map.scene}
          coveredBelow={COVERED}
          mapName={map.mapName}
          isLoading={map.scene.isLoading || isShownLate}
          loadingText={map.scene.isLoading ? undefined : t('t_loading')}
        />
      </View>
      <PlanList
        plans={plans}
        load={load}
        shownId={shown?.planId}
        startingId={start.startingId}
        coverage={hasFilter ? coverage : undefined}
        onChooseCoverage={chooseCoverage}
        onPress={act}
      />
      <CreateDialog {...creation.dialog} />
      <TaskDialog {...start.dialog} />
      {LocatingDialog && <LocatingDialog ref={start.locating} robotId={robotId} />}
    </CommonPage>
  );
}

/** By the list, whose corners are round. */
const COVERED = 16;

const styles = StyleSheet.create({ map: { flex: 1, minHeight: 160, marginBottom: -COVERED } });
