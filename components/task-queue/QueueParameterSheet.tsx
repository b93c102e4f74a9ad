/*
 * Shows a bottom sheet in which the cleaning mode, gear and speed of one queued job are chosen.
 * The sheet keeps no state: what it shows comes from form, and a press goes out through onChange
 * as a function from the old form to the new one, so the caller has to render it again with the
 * result. Closing and confirming are handed back in the same way, which leaves both the draft and
 * the visible flag with the caller. The task's own mode decides how much of the mode panel the
 * user may change.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { CleanParameter } from '@/api/task';
import { CleanModelPanel } from '@/components/clean-mode/CleanModelPanel';
import { createGearModeId } from '@/components/clean-mode/gears';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { Pressable } from '@/components/widgets/Pressable';
import { SheetTitle } from '@/components/widgets/SheetHead';
import type { TaskModeOption } from '@/config/robot-features';
import { useAppTranslation } from '@/locales';
import { useSpokenLabels } from '@/locales/spoken-labels';
import { canEditJobMode, type QueueTask, stepSpeed } from './queue-jobs';

interface QueueParameterSheetProps {
  visible: boolean;
  /** The plan's name, "" for none. */
  title: string;
  /**
   * Two fields are read: taskMode decides whose mode counts, and maxSpeed goes into stepSpeed with
   * each press.
   */
  task: QueueTask;
  modeOptions: TaskModeOption[];
  /** What the user has chosen so far. */
  form: CleanParameter;
  /** Works on the newest form: a press may change it twice. */
  onChange: (change: (form: CleanParameter) => CleanParameter) => void;
  /**
   * Serves both the modal's own way of closing and the Cancel button, so whatever drops the draft
   * belongs in the caller's handler.
   */
  onClose: () => void;
  onConfirm: () => void;
}

/** How the robot cleans during one job. The mode is the task's, unless that is a custom one. */
export function QueueParameterSheet({
  visible,
  title,
  task: { taskMode, maxSpeed },
  modeOptions,
  form,
  onChange,
  onClose,
  onConfirm,
}: QueueParameterSheetProps) {
  const { t } = useAppTranslation();
  const label = useSpokenLabels();
  // Decides which mode the panel marks, whether its mode switch works, and whether a chosen gear
  // also writes jobMode. The three uses have to agree, or a job could store another mode than the
  // sheet showed.
  const hasOwnMode = canEditJobMode(taskMode);
  // Starts from the form that onChange passes in, not from the one of this render. Two quick
  // presses would otherwise both start from the same speed, and one of them would be lost.
  const step = (direction: 'increase' | 'decrease') =>
    onChange((form) => ({
      ...form,
      maxVelocity: stepSpeed(form.maxVelocity, direction, maxSpeed),
    }));
  // Shared by the heading, which adds the unit, and by the spoken labels of both buttons, as in
  // "Less Moving Speed".
  const speed = t('t_move_speed');
  // The title falls back with ||, since "" has to count as missing. useLargeLetters stands on the
  // left of && and so runs at each render, as a hook must. A new mode brings its first gear along,
  // or 1 if it has none, because the old gear need not exist there. toFixed(1) hides the
  // remainders of floating-point steps: 0.6000000000000001 shows as 0.6.
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      header={<SheetTitle title={title || t('t_task_queue_parameter_title')} />}
      footer={
        <View style={[styles.actions, useLargeLetters() && styles.stacked]}>
          <Pressable
            accessibilityRole="button"
            onPress={onClose}
            style={fading(styles.action, styles.cancel)}
          >
            <ThemedText isFramed style={styles.actionText}>
              {t('t_text_common_cancel')}
            </ThemedText>
          </Pressable>
          <Pressable
            accessibilityRole="button"
            onPress={onConfirm}
            style={fading(styles.action, styles.confirm)}
          >
            <ThemedText isFramed style={[styles.actionText, styles.confirmText]}>
              {t('t_text_common_confirm')}
            </ThemedText>
          </Pressable>
        </View>
      }
    >
      <ScrollView showsVerticalScrollIndicator={false} style={styles.body}>
        <ThemedText style={styles.label}>{t('t_cleaning_mode')}</ThemedText>
        <CleanModelPanel
          modeOptions={modeOptions}
          currentGearModeId={createGearModeId(
            hasOwnMode ? form.jobMode : taskMode,
            form.jobIntensity,
          )}
          disableModeSwitch={!hasOwnMode}
          onSelectMode={({ value, children }) =>
            onChange((form) => ({
              ...form,
              jobMode: value,
              jobIntensity: children[0]?.value ?? 1,
            }))
          }
          onSelectGear={(mode, level) =>
            onChange((form) => ({
              ...form,
              jobMode: hasOwnMode ? mode.value : form.jobMode,
              jobIntensity: level.value,
            }))
          }
          translateLabel={t}
        />
        <ThemedText style={styles.label}>{`${speed} (m/s)`}</ThemedText>
        <View style={styles.speed}>
          <SpeedButton
            icon="remove"
            label={`${label('less')} ${speed}`}
            onPress={() => step('decrease')}
          />
          <ThemedText accessibilityLiveRegion="polite" style={styles.value}>
            {form.maxVelocity.toFixed(1)}
          </ThemedText>
          <SpeedButton
            icon="add"
            label={`${label('more')} ${speed}`}
            onPress={() => step('increase')}
          />
        </View>
      </ScrollView>
    </BottomSheetModal>
  );
}

interface SpeedButtonProps {
  icon: 'add' | 'remove';
  /**
   * The button shows nothing but an icon, so this is all that a screen reader can tell of it.
   */
  label: string;
  onPress: () => void;
}

/**
 * The hitSlop of 6 on each side makes the 36-point square react on 48 by 48 points.
 */
const SpeedButton = ({ icon, label, onPress }: SpeedButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    hitSlop={6}
    onPress={onPress}
    style={fading(styles.speedButton)}
  >
    <Ionicons name={icon} size={20} color={designTokens.TEXT_COLOR_PRIMARY} />
  </Pressable>
);

/**
 * With flexGrow 0 the body is as tall as its content up to 460 points and scrolls beyond that. The
 * stacked style has to follow actions in the style array, since the later flexDirection wins.
 */
const styles = StyleSheet.create({
  body: { flexGrow: 0, maxHeight: 460 },
  label: { ...designTokens.SECTION_TITLE_TEXT_STYLE, marginBottom: 10 },
  speed: { marginBottom: 20, flexDirection: 'row', alignItems: 'center', gap: 12 },
  speedButton: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: '#F3F4F6',
  },
  value: {
    flex: 1,
    fontSize: 16,
    lineHeight: 38,
    fontWeight: '600',
    textAlign: 'center',
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: 10,
  },
  actions: { flexDirection: 'row', gap: 12 },
  stacked: { flexDirection: 'column' },
  action: {
    flex: 1,
    minHeight: 44,
    paddingHorizontal: 12,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
  },
  cancel: { backgroundColor: '#F1F5F9' },
  confirm: { backgroundColor: colors.tint },
  actionText: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  confirmText: { color: colors.white },
});
