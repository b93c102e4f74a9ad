/*
 * Draws the panel under the map: the list of plans and, where the caller passes `coverage`, a
 * filter bar above it. Selection, the start that is pending and the chosen filter all come in as
 * props, and presses go back out through callbacks, so nothing is remembered here. While there are
 * no plans, the list's place is taken by a panel that shows the state of the load.
 */
import { StyleSheet, View } from 'react-native';
import { cleanModeDrawing } from '@/components/clean-mode/clean-mode-drawings';
import { LongList } from '@/components/page/LongList';
import { StatePanel } from '@/components/page/StatePanel';
import type { LoadStatus } from '@/components/page/use-load';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { Pressable } from '@/components/widgets/Pressable';
import { TASK_MODE } from '@/config/robot-states';
import { useAppTranslation } from '@/locales';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import type { CoverageMode } from './mode';
import { type PlanAction, PlanRow } from './PlanRow';

interface PlanListProps {
  plans: PlanningDto[];
  /** What stands there while there are none. */
  load: Pick<LoadStatus, 'state' | 'reason' | 'reload'>;
  /**
   * The plan to be marked as selected; no row is marked when it is undefined or matches none.
   */
  shownId?: string;
  /** Whose start waits for the robot, or "". */
  startingId: string;
  /** Without it the user can't choose a task mode. */
  coverage?: CoverageMode;
  /**
   * Gets null when the filter is taken back. Null must come back in as `coverage` to keep the bar
   * with nothing chosen; undefined would remove the bar.
   */
  onChooseCoverage: (mode: CoverageMode) => void;
  /** The same function at each render: rows are drawn anew only when they change. */
  onPress: (action: PlanAction, plan: PlanningDto) => Promise<unknown>;
}

export function PlanList({
  plans,
  load,
  shownId,
  startingId,
  coverage,
  onChooseCoverage,
  onPress,
}: PlanListProps) {
  // `extraData` joins both ids into one text, because a new selection or start leaves `plans` as
  // it was and the list would have no sign of it. With plan 7 shown, the text goes from "7 " to "7
  // 9" when plan 9 starts. The test for "" keeps a plan with an empty id from looking as if it
  // were starting.
  return (
    <View style={styles.panel}>
      {coverage !== undefined && <CoverageFilter chosen={coverage} onChoose={onChooseCoverage} />}
      <LongList
        gap={8}
        data={plans}
        extraData={`${shownId} ${startingId}`}
        keyExtractor={({ planId }) => planId}
        renderItem={({ item }) => (
          <PlanRow
            plan={item}
            isSelected={item.planId === shownId}
            isStarting={startingId !== '' && item.planId === startingId}
            onPress={onPress}
          />
        )}
        initialNumToRender={5}
        ListEmptyComponent={<StatePanel of={load} compact />}
        contentContainerStyle={styles.rows}
      />
    </View>
  );
}

/**
 * The order here is the order on the screen. `as const` keeps each label a literal, which the
 * typed translation function can check.
 */
const FILTERS = [
  { mode: TASK_MODE.SCRUBBING, label: 't_wash_floor_mode' },
  { mode: TASK_MODE.VACUUMING, label: 't_suck_dust_mode' },
] as const;

interface CoverageFilterProps {
  chosen: CoverageMode;
  onChoose: (mode: CoverageMode) => void;
}

/** For which task mode the map shows the coverage; a press on the chosen one takes it back. */
function CoverageFilter({ chosen, onChoose }: CoverageFilterProps) {
  const { t } = useAppTranslation();
  // The buttons are 30 high, and 7 more above and below make a touch area of 44 without a taller
  // bar.
  return (
    <View style={styles.bar}>
      <View style={styles.group}>
        {FILTERS.map(({ mode, label }) => {
          const isOn = mode === chosen;
          // Begins with a capital because JSX would read a lower-case name as a built-in tag.
          const Drawing = cleanModeDrawing(mode, 'standard');
          return (
            <Pressable
              key={mode}
              accessibilityRole="button"
              accessibilityLabel={t(label)}
              accessibilityState={{ selected: isOn }}
              hitSlop={{ top: 7, bottom: 7 }}
              onPress={() => onChoose(isOn ? null : mode)}
              style={fading(styles.filter, isOn && styles.chosen)}
            >
              <Drawing width={20} height={20} color={isOn ? colors.white : colors.grey} />
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

/**
 * The panel clips its content, as rows scrolling past would otherwise cover the rounded corners.
 */
const styles = StyleSheet.create({
  panel: {
    height: 308,
    // On a low window the map keeps its room.
    flexShrink: 1,
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
  bar: {
    paddingHorizontal: 16,
    paddingVertical: 6,
    alignItems: 'flex-end',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.border,
  },
  group: { padding: 2, flexDirection: 'row', borderRadius: 10, backgroundColor: '#F3F4F6' },
  filter: {
    width: 44,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
  },
  chosen: { backgroundColor: colors.deepBlue },
  rows: { paddingTop: 12, paddingBottom: 12 },
});
