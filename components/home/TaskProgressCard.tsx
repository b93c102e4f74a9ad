/*
 * Shows the running task on the home screen, or a note that there is none, next to a button for
 * the settings. useRunningTask gathers single values from two stores and createHomeRunningTask
 * makes one task of them, or nothing. That result decides both what the card shows and where a
 * press on it leads. Values reach the screen as text through the formatters, and nothing here
 * writes to the stores.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { type ComponentProps, memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { formatAreaText } from '@/lib/format-area-text';
import { useAppTranslation } from '@/locales';
import { useLocaleRobotStore, useTaskStatusStorage } from '@/stores/locale';
import { HOME_PRIMARY_CARD_SHADOW_STYLE } from './layout';
import {
  createHomeRunningTask,
  formatSpeed,
  formatWorkingTime,
  type HomeRunningTask,
} from './running-task';

interface TaskProgressCardProps {
  /**
   * Where a press on the task card leads while no task is running; with one it goes to
   * onEnterRealtime.
   */
  onOpenTaskManage: () => void;
  onEnterRealtime: () => void;
  onOpenSetting: () => void;
}

/**
 * memo compares the three callbacks by identity, so a parent that creates them anew at each render
 * loses its benefit. Changes in the stores still get through, as the hooks inside subscribe on
 * their own.
 */
export const TaskProgressCard = memo(function TaskProgressCard({
  onOpenTaskManage,
  onEnterRealtime,
  onOpenSetting,
}: TaskProgressCardProps) {
  const { t } = useAppTranslation();
  // Falsy when there is no task to show. The selectors behind it decide how often this card is
  // drawn: speeds of 0.38 and 0.42 both round to 0.4, so going from one to the other causes no
  // render.
  const task = useRunningTask();
  return (
    <View style={styles.row}>
      <Pressable
        accessibilityRole="button"
        onPress={task ? onEnterRealtime : onOpenTaskManage}
        style={fading(styles.card, styles.task)}
      >
        {task ? (
          <Progress task={task} />
        ) : (
          <ThemedText isFramed style={styles.title}>
            {t('t_home_no_clean_task')}
          </ThemedText>
        )}
      </Pressable>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t('t_setting')}
        onPress={onOpenSetting}
        style={fading(styles.card, styles.setting)}
      >
        <View style={styles.settingIcon}>
          <Ionicons name="settings-outline" size={22} color={designTokens.TEXT_COLOR_PRIMARY} />
        </View>
      </Pressable>
    </View>
  );
});

/** Value by value: the robot reports far more often than any of them changes. */
const useRunningTask = () =>
  createHomeRunningTask({
    taskId: useTaskStatusStorage(({ realtime }) => realtime.taskId),
    taskCode: useTaskStatusStorage(({ realtime }) => realtime.taskCode),
    taskStatus: useTaskStatusStorage(({ realtime }) => realtime.taskStatus),
    progress: useTaskStatusStorage(({ realtime }) => realtime.percentage),
    workingTimeMinutes: useTaskStatusStorage(({ realtime }) => realtime.workingTime),
    cleanArea: useTaskStatusStorage(({ realtime }) => realtime.cleanArea),
    // As exact as it is shown: it comes five times a second.
    speed: useLocaleRobotStore(({ realtime }) => Math.round(realtime.speed * 10) / 10),
    haveTaskRunning: useLocaleRobotStore(({ realtime }) => realtime.haveTaskRunning),
  });

/**
 * Rendered only with a task at hand, so it needs no empty state of its own.
 */
function Progress({ task }: { task: HomeRunningTask }) {
  const { t } = useAppTranslation();
  // An empty taskCode falls back to a general title. The progress is used twice as it stands: 42
  // gives a bar 42% wide and the text "42%". It is neither rounded nor limited here, so
  // createHomeRunningTask has to hand over a number fit for both; the track merely clips a bar
  // that is too long.
  const { taskCode, progress, workingTimeMinutes, cleanArea, speed } = task;
  return (
    <>
      <ThemedText numberOfLines={2} isFramed style={styles.title}>
        {taskCode || t('t_home_current_task')}
      </ThemedText>
      <View style={styles.progress}>
        <View style={styles.track}>
          <View style={[styles.done, { width: `${progress}%` }]} />
        </View>
        <View style={styles.badge}>
          <ThemedText style={styles.percent}>{progress}%</ThemedText>
        </View>
      </View>
      <View style={styles.stats}>
        <TaskStat iconName="time-outline" value={formatWorkingTime(workingTimeMinutes)} />
        <TaskStat iconName="scan-outline" value={formatAreaText(cleanArea)} />
        <TaskStat iconName="speedometer-outline" value={formatSpeed(speed)} />
      </View>
    </>
  );
}

interface TaskStatProps {
  /**
   * Taken from the icon set's own props, so a name that it lacks fails the type check.
   */
  iconName: ComponentProps<typeof Ionicons>['name'];
  /**
   * Finished text, unit included where there is one; nothing is formatted further down.
   */
  value: string;
}

/**
 * Keeps icon and value together as one item, so that the row of figures wraps between items and
 * not inside them.
 */
const TaskStat = ({ iconName, value }: TaskStatProps) => (
  <View style={styles.stat}>
    <Ionicons name={iconName} size={14} color={designTokens.TEXT_COLOR_SECONDARY} />
    <ThemedText style={styles.statText}>{value}</ThemedText>
  </View>
);

/**
 * The settings card is 84 wide and the task card at least 84 high, so the former is a square until
 * a longer task text stretches the row. The badge's minimum of 46 less 2 × 8 padding leaves 30 for
 * the text, which keeps the bar from changing its length with each new digit. The figures wrap
 * onto a second line, 4 points below, when they do not fit.
 */
const styles = StyleSheet.create({
  row: { marginHorizontal: 16, flexDirection: 'row', gap: 12 },
  card: {
    borderRadius: 16,
    backgroundColor: colors.white,
    ...HOME_PRIMARY_CARD_SHADOW_STYLE,
  },
  task: { flex: 1, minHeight: 84, padding: 14, justifyContent: 'center', gap: 10 },
  title: designTokens.SECTION_TITLE_TEXT_STYLE,
  progress: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  track: {
    flex: 1,
    height: 6,
    overflow: 'hidden',
    borderRadius: 3,
    backgroundColor: colors.border,
  },
  done: { height: '100%', borderRadius: 3, backgroundColor: '#3B82F6' },
  badge: {
    minWidth: 46,
    paddingHorizontal: 8,
    paddingVertical: 2,
    alignItems: 'center',
    borderRadius: 10,
    backgroundColor: '#EFF6FF',
  },
  percent: { fontSize: 11, lineHeight: 16, fontWeight: '700', color: colors.deepBlue },
  stats: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 10, rowGap: 4 },
  stat: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  statText: { fontSize: 11, lineHeight: 16, color: designTokens.TEXT_COLOR_SECONDARY },
  setting: { width: 84, alignItems: 'center', justifyContent: 'center' },
  settingIcon: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    backgroundColor: '#F1F5F9',
  },
});
