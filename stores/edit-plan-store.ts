import { create } from 'zustand';
import type { PlanningDto } from '@/src/skiav1/converters/types';

interface EditPlanState {
  recordPlanDraft: PlanningDto | null;
  /** Plans that were handed over before anything of them was saved, until that happens. */
  unsavedIds: readonly string[];
  /** The plan that was handed over last, if the robot has yet to record it. */
  toRecordId: string | null;
  setRecordPlanDraft(plan: PlanningDto): void;
  /** The same for one that the robot is to record. */
  setPlanToRecord(plan: PlanningDto): void;
  /** The same for a plan that the server holds by its name alone. */
  setNewPlan(plan: PlanningDto): void;
  markSaved(planId: string): void;
  clearRecordPlanDraft(): void;
}

/**
 * The plan of the fleet server that one screen hands to the plan editor: it is set just before that
 * one opens. A plan on the robot's own network travels in `usePlanningStore`.
 */
export const useEditPlanStore = create<EditPlanState>()((set) => ({
  recordPlanDraft: null,
  unsavedIds: [],
  toRecordId: null,
  setRecordPlanDraft: (plan) => set({ recordPlanDraft: plan, toRecordId: null }),
  setPlanToRecord: (plan) => set({ recordPlanDraft: plan, toRecordId: plan.planId }),
  setNewPlan: (plan) =>
    set(({ unsavedIds }) => ({
      recordPlanDraft: plan,
      toRecordId: null,
      unsavedIds: [...unsavedIds, String(plan.planId)],
    })),
  markSaved: (planId) =>
    set(({ unsavedIds }) => ({ unsavedIds: unsavedIds.filter((id) => id !== planId) })),
  clearRecordPlanDraft: () => set({ recordPlanDraft: null }),
}));
