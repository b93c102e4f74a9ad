/*
 * Offers the task modes as tabs and the levels of the shown mode as round buttons below. The open
 * tab is the panel's own state, while the gear in use is the caller's: a press only calls back,
 * and a button lights up when `currentGearModeId` matches its id. Those ids join mode and level,
 * as in "3-2", and the panel both builds them to compare and splits them to find the tab. A new
 * gear from outside moves the panel to its tab.
 */
import { memo, useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BusyContent } from '@/components/widgets/BusyContent';
import { Pressable } from '@/components/widgets/Pressable';
import {
  getTaskModeOptions,
  type TaskModeLevel,
  type TaskModeOption,
} from '@/config/robot-features';
import type { RobotModel } from '@/config/robots/models';
import { type TextKey, useAppTranslation } from '@/locales';
import { cleanModeDrawing } from './clean-mode-drawings';
import { createGearModeId, type GearModeId } from './gears';
import { ModeTabs } from './ModeTabs';

interface CleanModelPanelProps {
  /** Without them, those of `robotModel`, or of the robot last reached on its own network. */
  modeOptions?: TaskModeOption[];
  robotModel?: RobotModel;
  /** The gear at work, or chosen: only the caller changes it. */
  currentGearModeId: GearModeId;
  /** The gear that was pressed, until its request has ended. */
  runningGearModeId?: GearModeId;
  /**
   * Gets the mode along with the level, because a level's value repeats between modes: 3-2 and 5-2
   * are both level 2.
   */
  onSelectGear: (option: TaskModeOption, level: TaskModeLevel) => void;
  onSelectMode?: (option: TaskModeOption) => void;
  /** The mode is given; its level can still be chosen. */
  disableModeSwitch?: boolean;
  /** Without it the labels show as they stand. */
  translateLabel?: (label: TextKey) => string;
}

/** Chooses a task mode and its level. Modes without levels don't show. */
export const CleanModelPanel = memo(function CleanModelPanel({
  modeOptions,
  robotModel,
  currentGearModeId,
  runningGearModeId,
  onSelectGear,
  onSelectMode,
  disableModeSwitch = false,
  translateLabel = (label) => label,
}: CleanModelPanelProps) {
  const { t } = useAppTranslation();
  const isLarge = useLargeLetters();
  // Filtered anew only when its inputs change, so a caller that builds `modeOptions` on each
  // render gains nothing from it.
  const tabs = useMemo(
    () =>
      (modeOptions ?? getTaskModeOptions(robotModel)).filter(({ children }) => children.length > 0),
    [modeOptions, robotModel],
  );

  // Undefined until a gear with a tab comes in or a tab is pressed; the first tab shows meanwhile.
  const [shownType, setShownType] = useState<string>();
  /** A gear that goes and comes back leaves the user on the tab that he looks at. */
  const [lastGear, setLastGear] = useState('');
  // Sets state while rendering, so React renders again at once and the old tab is never seen.
  // Recording the gear makes the condition false the next time, which ends the loop. An empty id
  // is skipped without being recorded, so 3-2, then none, then 3-2 counts as no change.
  if (currentGearModeId && currentGearModeId !== lastGear) {
    setLastGear(currentGearModeId);
    const [type] = currentGearModeId.split('-');
    // A gear without a tab is recorded too, but leaves the open tab alone.
    if (tabs.some((tab) => tab.type === type)) setShownType(type);
  }

  // Also catches a tab that has vanished because the options changed. The return for an empty list
  // has to stay below all hooks, whose number must be the same in each render.
  const shown = tabs.find(({ type }) => type === shownType) ?? tabs[0];
  if (!shown) return <ThemedText style={styles.nothing}>{t('t_no_data')}</ThemedText>;
  return (
    <View>
      <ModeTabs
        tabs={tabs.map(({ type, label }) => ({ type, label: translateLabel(label) }))}
        shownType={shown.type}
        disabled={disableModeSwitch}
        onPress={(type) => {
          // Always found, as the pressed type comes from these same tabs. The tab changes at once,
          // without waiting for the caller to accept the mode.
          const option = tabs.find((tab) => tab.type === type)!;
          onSelectMode?.(option);
          setShownType(type);
        }}
      />
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={[styles.gears, isLarge && styles.near]}
      >
        {shown.children.map((level) => {
          // Must be built just as the caller builds its ids, since they are compared as strings.
          const id = createGearModeId(shown.value, level.value);
          return (
            <GearButton
              key={level.value}
              mode={shown.value}
              level={level}
              label={translateLabel(level.label)}
              isActive={id === currentGearModeId}
              busy={id === runningGearModeId}
              disabled={runningGearModeId !== undefined}
              onPress={() => onSelectGear(shown, level)}
            />
          );
        })}
      </ScrollView>
    </View>
  );
});

interface GearButtonProps {
  mode: number;
  level: TaskModeLevel;
  label: string;
  isActive: boolean;
  busy: boolean;
  /**
   * True for all buttons while a request runs, whereas `busy` marks only the one that was pressed.
   * That one shows its progress at full strength, and the others fade.
   */
  disabled: boolean;
  onPress: () => void;
}

/**
 * A press means the opposite on the active button: it ends the gear instead of beginning it, so
 * `always`, `onceSeen` and `meaning` have to turn together with `isActive`.
 */
function GearButton({ mode, level, label, isActive, busy, disabled, onPress }: GearButtonProps) {
  const Drawing = cleanModeDrawing(mode, level.icon);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityState={{ selected: isActive, busy, disabled }}
      // On the live screen it ends what it has begun.
      always={isActive}
      onceSeen={!isActive}
      meaning={isActive ? 'end' : 'begin'}
      disabled={disabled}
      onPress={onPress}
      style={fading(styles.gear, disabled && !busy && styles.waiting)}
    >
      <View style={[styles.circle, isActive && styles.activeCircle]}>
        <BusyContent busy={busy}>
          <Drawing width={58} height={58} color={isActive ? colors.blue : '#B6B8BF'} />
        </BusyContent>
      </View>
      <ThemedText style={[styles.label, isActive && styles.activeLabel]}>{label}</ThemedText>
    </Pressable>
  );
}

/**
 * `flexGrow` lets a few buttons spread over the whole width, while more than fit can still be
 * scrolled. The radius of 33 is half of 66, which makes the circle; with large letters `near`
 * narrows the gap from 34 to 12.
 */
const styles = StyleSheet.create({
  nothing: { ...designTokens.HELPER_TEXT_STYLE, paddingVertical: 40, textAlign: 'center' },
  gears: {
    flexGrow: 1,
    justifyContent: 'space-evenly',
    gap: 34,
    paddingHorizontal: 8,
    paddingTop: 24,
    paddingBottom: 8,
  },
  near: { gap: 12, paddingHorizontal: 0 },
  gear: { minWidth: 82, alignItems: 'center', gap: 8 },
  waiting: { opacity: 0.5 },
  circle: {
    width: 66,
    height: 66,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 33,
    backgroundColor: '#F4F5F7',
  },
  activeCircle: { backgroundColor: '#EEF4FF' },
  label: { fontSize: 13, lineHeight: 18, textAlign: 'center' },
  activeLabel: { color: colors.blue },
});
