/*
 * Draws the queued jobs as rows that can be dragged into another order, selected, repeated, set up
 * or removed. Nothing is changed here: rows call the given actions with their job or its id, moves
 * go out through `onMove`, and the new order comes back as `queue`. `RowList` supplies each row's
 * number, drag gesture and lifted state. The list is memoized, which pays off only while the
 * caller keeps its functions the same.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { type ComponentProps, memo, useCallback } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { RowList, type RowPlace } from '@/components/widgets/RowList';
import { useAppTranslation } from '@/locales';
import { cardStyles, NothingHere, PlanSummary } from './plan-card';
import type { RepetitionChange } from './queue-edits';
import type { QueueJobDraft } from './queue-jobs';
import { RepetitionStepper } from './RepetitionStepper';

/**
 * `RowList` is told this height and the style `hold` derives its least height from it, so the two
 * stay in step.
 */
const ROW_HEIGHT = 80;
/**
 * In windows with less room for normal letters the buttons stand below the name: beside them it would
 * break within its words.
 */
const ROOMY = 390;

/** The same functions at each render: rows are drawn anew only when they change. */
export interface JobActions {
  select: (job: QueueJobDraft) => void;
  repeat: (jobId: string, change: RepetitionChange) => void;
  setUp: (job: QueueJobDraft) => void;
  remove: (jobId: string) => void;
}

interface QueueOrderListProps {
  /** Of all maps. */
  queue: readonly QueueJobDraft[];
  /**
   * An id that no job has, such as "" in a queue whose jobs all have ids, marks no row.
   */
  selectedJobId: string;
  /** Names of plans and maps as the user reads them. */
  nameOf: (name: string) => string;
  actions: JobActions;
  onMove: (from: number, to: number) => void;
}

export const QueueOrderList = memo(function QueueOrderList({
  queue,
  selectedJobId,
  nameOf,
  actions,
  onMove,
}: QueueOrderListProps) {
  // Gets a new identity when the selection changes, which tells `RowList` that its rows look
  // different now.
  const renderRow = useCallback(
    (job: QueueJobDraft, place: RowPlace) => (
      <JobRow
        job={job}
        place={place}
        isSelected={job.jobId === selectedJobId}
        nameOf={nameOf}
        actions={actions}
      />
    ),
    [selectedJobId, nameOf, actions],
  );
  return (
    <RowList
      items={queue}
      keyOf={jobIdOf}
      renderRow={renderRow}
      rowHeight={ROW_HEIGHT}
      onMove={onMove}
      empty={<NothingHere icon="albums-outline" />}
    />
  );
});

/**
 * Stands outside the component to stay the same function at each render. Keys are ids, not
 * positions, so a row remains itself when it moves.
 */
const jobIdOf = ({ jobId }: QueueJobDraft) => jobId;

interface JobRowProps {
  job: QueueJobDraft;
  place: RowPlace;
  isSelected: boolean;
  nameOf: (name: string) => string;
  actions: JobActions;
}

function JobRow({ job, place, isSelected, nameOf, actions }: JobRowProps) {
  const { t } = useAppTranslation();
  const { width, fontScale } = useWindowDimensions();
  // The limit grows with the user's letters. At scale 1 a window 375 wide is narrow and one of 412
  // is not; at 1.3 the limit is 507, and 412 is narrow too.
  const isNarrow = width < ROOMY * fontScale;
  const { jobId, planType, repetition } = job;
  const name = nameOf(job.planName);
  return (
    <View
      style={[cardStyles.card, isSelected && cardStyles.selected, place.isLifted && styles.lifted]}
    >
      {/* Fills the card, below the buttons. Its touches leave the list free to scroll. */}
      <GestureDetector gesture={place.gesture} touchAction="pan-y">
        <View collapsable={false} style={[styles.hold, isNarrow ? styles.above : styles.beside]}>
          <ThemedText style={styles.number}>{place.number}</ThemedText>
          <Pressable
            accessibilityRole="radio"
            aria-checked={isSelected}
            onPress={() => actions.select(job)}
            style={fading(styles.about)}
          >
            <PlanSummary planType={planType} name={name} detail={nameOf(job.mapName)} />
          </Pressable>
        </View>
      </GestureDetector>
      <View style={[styles.controls, isNarrow && styles.below]}>
        <RepetitionStepper
          value={repetition}
          name={name}
          onChange={(change) => actions.repeat(jobId, change)}
        />
        <RowButton
          icon="ellipsis-vertical"
          label={`${t('t_task_queue_parameter_title')} ${name}`}
          onPress={() => actions.setUp(job)}
        />
        <RowButton
          icon="trash-outline"
          color={designTokens.TEXT_COLOR_DANGER}
          label={`${t('t_delete')} ${name}`}
          onPress={() => actions.remove(jobId)}
        />
      </View>
    </View>
  );
}

interface RowButtonProps {
  icon: ComponentProps<typeof Ionicons>['name'];
  color?: string;
  label: string;
  onPress: () => void;
}

/**
 * The touch area grows by 10 above and below, from 28 to 48. It does not grow sideways, where it
 * would reach into the neighbouring button.
 */
const RowButton = ({
  icon,
  color = designTokens.TEXT_COLOR_SECONDARY,
  label,
  onPress,
}: RowButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    hitSlop={{ top: 10, bottom: 10 }}
    onPress={onPress}
    style={fading(styles.button)}
  >
    <Ionicons name={icon} size={18} color={color} />
  </Pressable>
);

/** Of the stepper and two buttons, with what keeps them from the card's edge. */
const CONTROLS = 96 + 2 * 28 + 4;

/**
 * The controls lie over the row and take no room in its layout, so `hold` has to keep their place
 * free by padding. Beside the name that is 96 + 56 + 4 = 156, and 6 more as a gap. Below it, a
 * button 28 high that stands 6 above the edge ends at 34, within the 42 kept free. `box-none` lets
 * touches between the buttons through to the row, and `top: 'auto'` undoes the stretch over the
 * full height.
 */
const styles = StyleSheet.create({
  lifted: { opacity: 0.85 },
  hold: {
    flex: 1,
    minHeight: ROW_HEIGHT - 2,
    flexDirection: 'row',
    alignItems: 'center',
    userSelect: 'none',
  },
  beside: { paddingRight: CONTROLS + 6 },
  above: { paddingTop: 6, paddingRight: 8, paddingBottom: 42 },
  number: {
    width: 26,
    fontSize: 14,
    fontWeight: '700',
    textAlign: 'center',
    color: designTokens.TEXT_COLOR_SECONDARY,
  },
  about: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    gap: 6,
    flexDirection: 'row',
    alignItems: 'center',
  },
  controls: {
    position: 'absolute',
    top: 0,
    right: 4,
    bottom: 0,
    flexDirection: 'row',
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  below: { top: 'auto', bottom: 6 },
  button: { width: 28, height: 28, alignItems: 'center', justifyContent: 'center' },
});
