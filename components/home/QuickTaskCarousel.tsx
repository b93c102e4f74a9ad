/*
 * Draws a row of cards to swipe through, one for each task and a last one that opens the task
 * management. It keeps no state: the tasks come in as props, and presses go out through the two
 * callbacks. With no tasks the last card stands alone.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ScrollView, StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { HOME_SECONDARY_CARD_SHADOW_STYLE } from './layout';

export interface HomeQuickTask {
  /**
   * Serves as the React key, so it has to be unique within the list.
   */
  id: string;
  /** The task's name. */
  taskCode: string;
  /**
   * Shown as it is, like `modeLabel`: both have to arrive worded and translated.
   */
  scheduleLabel: string;
  modeLabel: string;
}

interface QuickTaskCarouselProps {
  quickTasks: readonly HomeQuickTask[];
  /**
   * Gets the whole task and not just its id. Nothing here marks a task as started or holds back a
   * second press.
   */
  onStartTask: (task: HomeQuickTask) => void;
  onOpenTaskManage: () => void;
}

/** Tasks to start with one press, and the way to all others. The home takes `TaskProgressCard`. */
export function QuickTaskCarousel({
  quickTasks,
  onStartTask,
  onOpenTaskManage,
}: QuickTaskCarouselProps) {
  // Needed for the last card only, as the texts of the tasks come ready made.
  const { t } = useAppTranslation();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.cards}
    >
      {quickTasks.map((task) => (
        <Pressable
          key={task.id}
          accessibilityRole="button"
          onPress={() => onStartTask(task)}
          style={fading(styles.card, styles.task)}
        >
          <View style={styles.icon}>
            <Ionicons name="play" size={18} color={designTokens.TEXT_COLOR_PRIMARY} />
          </View>
          <View style={styles.texts}>
            <ThemedText numberOfLines={1} style={styles.name}>
              {task.taskCode}
            </ThemedText>
            <ThemedText style={styles.label}>{task.scheduleLabel}</ThemedText>
            <ThemedText style={styles.label}>{task.modeLabel}</ThemedText>
          </View>
        </Pressable>
      ))}
      <Pressable
        accessibilityRole="button"
        onPress={onOpenTaskManage}
        style={fading(styles.card, styles.all)}
      >
        <Ionicons name="list-outline" size={18} color={designTokens.TEXT_COLOR_PRIMARY} />
        <ThemedText style={styles.label}>{t('t_task_manage')}</ThemedText>
      </Pressable>
    </ScrollView>
  );
}

/**
 * Of a task card's width of 220, the padding takes 28, the icon 44 and the gap 12. That leaves 136
 * for the texts, so a long name is cut to one line, while the labels may wrap and make the card
 * higher than 108.
 */
const styles = StyleSheet.create({
  cards: { paddingHorizontal: 16, gap: 12 },
  card: {
    minHeight: 108,
    padding: 14,
    alignItems: 'center',
    borderRadius: 18,
    backgroundColor: colors.white,
    ...HOME_SECONDARY_CARD_SHADOW_STYLE,
  },
  task: { width: 220, flexDirection: 'row', gap: 12 },
  icon: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: '#F1F5F9',
  },
  texts: { flex: 1, gap: 2 },
  name: { fontWeight: '700' },
  label: { fontSize: 12, lineHeight: 18, color: designTokens.TEXT_COLOR_SECONDARY },
  all: { width: 140, justifyContent: 'center', gap: 8 },
});
