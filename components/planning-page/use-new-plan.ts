/*
 * Runs the dialog that names a new plan and picks its type, up to the screen where the plan is
 * made. `open` resets the fields, `onChooseType` and `onNext` check what they need, and `onNext`
 * has the mode create the plan before `openPlan` navigates. These steps share one `useHandOver`,
 * whose busy flag also keeps the dialog from being closed while one of them is under way.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import type { LoadStatus } from '@/components/page/use-load';
import { useHandOver } from '@/components/shell/use-hand-over';
import { useInFront } from '@/components/shell/use-in-front';
import { isIdle } from '@/components/task-start/is-idle';
import { useAppTranslation } from '@/locales';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { isRecordPlanType, PLAN_TYPE } from '@/src/skiav1/graphics/plan-types';
import { createNextPlanName, getPlanningTypeOptions } from '@/src/skiav1/plans/plan-list';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import type { NewPlan, PlannedMap, PlanningMode } from './mode';
import { openPlan } from './open-plan';

type LoadedPlans = Pick<LoadStatus, 'state' | 'reload'> & { plans: PlanningDto[] };

/** From the name and the type of a new plan to where it is drawn or recorded, `onOpen`; with its dialog. */
export function useNewPlan(
  mode: PlanningMode,
  map: PlannedMap,
  { plans, state, reload }: LoadedPlans,
  onOpen: () => void,
) {
  const { t, i18n } = useAppTranslation();
  const [handOver, isBusy] = useHandOver();
  const inFront = useInFront();
  // `open` waits for a reload, but the `state` it closed over is that of the render in which it
  // was pressed. The ref, renewed after each render, tells how the reload ended.
  const latestState = useRef(state);
  useLayoutEffect(() => {
    latestState.current = state;
  });
  const [typedName, setTypedName] = useState<string>();
  const [planType, setPlanType] = useState<number>(PLAN_TYPE.DRAW_AREA);
  const [visible, setVisible] = useState(false);
  const [isNameMissing, setNameMissing] = useState(false);
  const wasLost = useRef(false);

  // The list may come while the dialog is open: no two plans are to have one name.
  const nextName = createNextPlanName(plans, t('t_planning_name_prefix'), i18n.language);
  // Until the user types, the suggested name follows the list. A name that he has emptied stays
  // empty, since `??` gives way only to undefined.
  const plan: NewPlan = { planName: typedName ?? nextName, planType };

  const open = () =>
    handOver(async () => {
      // Only a failed list is loaded again first. In other states the dialog opens at once, even
      // if the list is still on its way.
      if (state === 'failed') {
        await reload();
        // Without the list, the name may be taken.
        if (!(await inFront()) || latestState.current === 'failed') return;
      }
      return () => {
        setTypedName(undefined);
        setPlanType(PLAN_TYPE.DRAW_AREA);
        setNameMissing(false);
        setVisible(true);
      };
    });

  function onChangeName(planName: string) {
    setTypedName(planName);
    // Typing can clear the complaint but not raise it: emptying a valid name shows nothing until
    // `onNext`. Once it shows, "a" clears it and blanks alone keep it.
    if (isNameMissing) setNameMissing(!planName.trim());
  }

  const onChooseType = (planType: number) =>
    handOver(async (ask) => {
      // Recording needs the robot, so a running task has to end before such a type is chosen.
      // Otherwise the former type stays. A drawn type doesn't ask the robot.
      if (isRecordPlanType(planType) && !(await isIdle(mode.start(map), ask))) return;
      return () => setPlanType(planType);
    });

  const onNext = () =>
    handOver(async () => {
      const { mapId, robotId } = map;
      if (!plan.planName.trim()) return void setNameMissing(true);
      // Only an empty `robotId` stops here. An undefined one passes, because a mode that talks to
      // the robot itself gives none.
      if (mapId === '' || robotId === '') {
        const description = t('t_common_try_again_later');
        return void showAppWarningToastV2(t('t_common_missing_data_title'), { description });
      }
      // `wasLost` is a ref so that it lasts from one try to the next. When nothing was created,
      // the dialog stays open with its name and type for another try.
      const created = await mode.create(plan, map, wasLost);
      if (!created) return;
      setVisible(false);
      return () => {
        onOpen();
        openPlan(mode, mapId, created);
      };
    });

  const options = getPlanningTypeOptions(map.canRecord, false);
  // What a request leads to would open by itself.
  const onClose = () => isBusy || setVisible(false);
  return {
    open,
    dialog: { visible, plan, isNameMissing, options, onChangeName, onChooseType, onClose, onNext },
  };
}
