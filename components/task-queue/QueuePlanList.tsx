/*
 * Lists the plans of a map as cards, each with a part that chooses the plan and a control for the
 * queue beside it. A plan that is in the queue gets a stepper for its repetitions, any other an
 * add button. The queue is turned into a lookup by plan id, from which the rows take their job.
 * Nothing is changed here: presses go to the actions of the caller, whose new queue then comes
 * back as a prop.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo, useCallback, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { Pressable } from '@/components/widgets/Pressable';
import { RowList } from '@/components/widgets/RowList';
import { useAppTranslation } from '@/locales';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { getPlanTypeI18nKey } from '@/src/skiav1/plans/plan-list';
import { cardStyles, NothingHere, PlanSummary } from './plan-card';
import type { RepetitionChange } from './queue-edits';
import type { QueueJobDraft } from './queue-jobs';
import { RepetitionStepper } from './RepetitionStepper';

/**
 * Handed to RowList and also the base of the minimum height of the pressable part, 76 - 2 = 74, so
 * the two change together.
 */
const ROW_HEIGHT = 76;

/** The same functions at each render. */
export interface PlanActions {
  choose: (plan: PlanningDto) => void;
  add: (plan: PlanningDto) => void;
  /**
   * Takes the id of the job, not of the plan, since several jobs may run the same plan.
   */
  repeat: (jobId: string, change: RepetitionChange) => void;
}

interface QueuePlanListProps {
  /** Of the map that shows. */
  plans: readonly PlanningDto[];
  queue: readonly QueueJobDraft[];
  /**
   * Without it no card is marked as selected.
   */
  selectedPlanId?: string;
  /**
   * Has to stay the same function between renders, as actions does: renderRow depends on both, and
   * a new one would replace it and get past memo.
   */
  nameOf: (name: string) => string;
  actions: PlanActions;
}

export const QueuePlanList = memo(function QueuePlanList({
  plans,
  queue,
  selectedPlanId,
  nameOf,
  actions,
}: QueuePlanListProps) {
  const { t } = useAppTranslation();
  const isLarge = useLargeLetters();
  /** Of several jobs with one plan, the last. */
  const jobs = useMemo(() => new Map(queue.map((job) => [job.planId, job])), [queue]);
  const renderRow = useCallback(
    (plan: PlanningDto) => {
      const name = nameOf(plan.planName);
      // Undefined for a plan outside the queue, which leads to the add button. Map keys and the
      // === below compare without conversion, so 501 and "501" would count as different plans.
      const job = jobs.get(plan.planId);
      const isSelected = plan.planId === selectedPlanId;
      return (
        <View
          style={[
            cardStyles.card,
            styles.card,
            isLarge && styles.wrapping,
            isSelected && cardStyles.selected,
          ]}
        >
          <Pressable
            accessibilityRole="radio"
            aria-checked={isSelected}
            onPress={() => actions.choose(plan)}
            style={fading(styles.about, isLarge && styles.ownLine)}
          >
            <PlanSummary
              planType={plan.planType}
              name={name}
              detail={t(getPlanTypeI18nKey(plan.planType))}
            />
          </Pressable>
          {job ? (
            <RepetitionStepper
              value={job.repetition}
              name={name}
              onChange={(change) => actions.repeat(job.jobId, change)}
            />
          ) : (
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={`${t('t_add')} ${name}`}
              onPress={() => actions.add(plan)}
              style={fading(styles.add)}
            >
              <Ionicons name="add-circle-outline" size={28} color={colors.blue} />
            </Pressable>
          )}
        </View>
      );
    },
    [jobs, selectedPlanId, nameOf, actions, isLarge, t],
  );
  return (
    <RowList
      items={plans}
      keyOf={planIdOf}
      renderRow={renderRow}
      rowHeight={ROW_HEIGHT}
      empty={<NothingHere icon="trail-sign-outline" />}
    />
  );
});

/**
 * Stands outside the component, so that RowList gets the same function at each render.
 */
const planIdOf = ({ planId }: PlanningDto) => planId;

/**
 * With large letters the pressable part takes a full line (flexBasis 100%) and the stepper or add
 * button wraps to the line below, at the right.
 */
const styles = StyleSheet.create({
  card: { paddingRight: 10 },
  wrapping: { flexWrap: 'wrap', justifyContent: 'flex-end', paddingBottom: 8 },
  about: {
    flex: 1,
    minWidth: 0,
    minHeight: ROW_HEIGHT - 2,
    paddingHorizontal: 12,
    gap: 10,
    flexDirection: 'row',
    alignItems: 'center',
  },
  ownLine: { flexBasis: '100%', paddingVertical: 8 },
  add: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
