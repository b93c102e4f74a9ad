import { create } from 'zustand';
import type { PlanningDto } from '@/src/skiav1/converters/types';

interface EditPlanState {
  recordPlanDraft: PlanningDto | null;
  setRecordPlanDraft(plan: PlanningDto): void;
  clearRecordPlanDraft(): void;
}

/**
 * The plan of the fleet server that one screen hands to the plan editor: it is set just before that
 * one opens. A plan on the robot's own network travels in `usePlanningStore`.
 */
export const useEditPlanStore = create<EditPlanState>()((set) => ({
  recordPlanDraft: null,
  setRecordPlanDraft: (recordPlanDraft) => set({ recordPlanDraft }),
  clearRecordPlanDraft: () => set({ recordPlanDraft: null }),
}));
