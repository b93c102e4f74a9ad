/*
 * Takes a plan from the press on start to a running task, in two stages. `begin` makes sure that
 * the robot is idle and opens the dialog for the task mode; `onConfirm` then checks that the plan
 * can be reached, asks what needs asking and submits the job. Both run through one `useHandOver`,
 * and its busy flag decides whether `startingId` is shown. The chosen plan is also what keeps the
 * dialog open: clearing it closes the dialog.
 */
import { useRef, useState } from 'react';
import type { LocatingDialogHandle } from '@/components/more-functions/LocatingDialog';
import { useRobotLocalization } from '@/components/more-functions/use-robot-localization';
import { tellFailure } from '@/components/page/answers';
import type { Addressee } from '@/components/robot/command';
import { useHandOver } from '@/components/shell/use-hand-over';
import { resolveAlertMessageLines } from '@/components/task-start/confirm-message';
import { isIdle } from '@/components/task-start/is-idle';
import { checkPlanReachabilityBeforeStart } from '@/components/task-start/steps';
import { tellStart } from '@/components/task-start/tell-start';
import { useSubmitStart } from '@/components/task-start/use-submit-start';
import { useAppTranslation } from '@/locales';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import type { PlannedMap, PlanningMode } from './mode';
import { useTaskGear } from './use-task-gear';

/**
 * From a press on start to a robot that cleans the plan; with the dialog for the task mode. `onBegin`:
 * the user is about to choose that; `onStarted`: the robot has begun.
 */
export function usePlanStart(
  mode: PlanningMode,
  map: PlannedMap,
  on: { begin: (plan: PlanningDto) => void; started: () => void },
) {
  const { t } = useAppTranslation();
  const [handOver, isBusy] = useHandOver();
  // Never cleared: the id left from the last start is hidden by `isBusy` when it is returned.
  const [startingId, setStartingId] = useState('');
  const [submitStart] = useSubmitStart();
  const [plan, setPlan] = useState<PlanningDto>();
  // A ref and not state, because an `onConfirm` that is already running has to notice a close that
  // came after its render. `begin` sets it back for the next plan.
  const isClosed = useRef(false);
  const [gear, onChoose] = useTaskGear(map.modeOptions);
  const locating = useRef<LocatingDialogHandle>(null);
  const { startLocalization } = useRobotLocalization();
  // The ref is filled only while a locating dialog is mounted. Without one, the search for the
  // robot's place starts directly.
  const locate = (to: Addressee) =>
    locating.current ? locating.current.open(to) : startLocalization(to);

  const begin = (plan: PlanningDto) =>
    handOver(async (ask) => {
      setStartingId(plan.planId);
      if (!(await isIdle(mode.start(map), ask))) return;
      return () => {
        on.begin(plan);
        isClosed.current = false;
        setPlan(plan);
      };
    });

  const onConfirm = () =>
    handOver(async (ask): Promise<undefined> => {
      if (!plan) return;
      setStartingId(plan.planId);
      const robot = mode.start(map);
      const job = { planId: plan.planId, taskMode: gear.mode, cleanIntensity: gear.level };
      // The name stored with the plan's map comes first, then the page's, then the plan's own.
      // Without `mapInfo` and with an empty `map.mapName`, `plan.mapName` is used.
      const check = await checkPlanReachabilityBeforeStart(robot, job, {
        taskMode: gear.mode,
        mapName: plan.mapInfo?.name ?? (map.mapName || plan.mapName),
      });
      // The question names no plan: the user would take it for one about his next press.
      if (isClosed.current) return;
      // Closes the dialog before any question or failure is shown. The steps below are not
      // affected, as `job` already holds the plan's id and the chosen gear.
      setPlan(undefined);
      if (!check.allowed) return void tellFailure(check.failure, 't_common_try_again_later');
      const messageLines = resolveAlertMessageLines(check.messageLines, t);
      if (!(await ask({ title: 't_tip', messageLines, danger: true, onceSeen: true }))) return;

      // The job is submitted at most twice. The second time happens only if the first asked for
      // the charge point to be confirmed and the user agreed, which the last argument passes on.
      let result = await submitStart(ask, robot, job);
      if (!result.started && result.requireReachChargePointConfirm) {
        const { message } = result;
        if (!(await ask({ title: 't_tip', message, danger: true, onceSeen: true }))) return;
        // A robot that doesn't know its place is sent to find it, and this start ends there: the
        // job isn't submitted again by itself, and no result is told.
        if (!robot.isLocalised()) return void (await locate(robot.to));
        result = await submitStart(ask, robot, job, true);
      }
      tellStart(result);
      // A failed start is told above but leaves the page as it is.
      if (result.started) on.started();
    });

  // Marks the close before clearing the plan, so that a check still under way ends without asking
  // anything or starting the robot.
  const onClose = () => {
    isClosed.current = true;
    setPlan(undefined);
  };
  const options = map.modeOptions;
  return {
    begin,
    /** The plan that waits for the robot, or "". */
    startingId: isBusy ? startingId : '',
    locating,
    dialog: { visible: plan !== undefined, options, gear, onChoose, onClose, onConfirm },
  };
}
